import { strings } from '@/app/strings'
import { isSameId } from '@/app/values'
import { choicesOf } from '@/app/widgets/choices'
import { SingleInputTag } from '@/app/widgets/Choosers'
import { nameOf } from '@/appointments/names'
import { useCustomers } from '@/appointments/queries'
import { useSearch } from '@/frames/useSearch'
import type { AppointmentCustomer } from '@/services/appointments'

const choiceOf = (customer?: AppointmentCustomer) => ({
  id: String(customer?.customer_id ?? ''),
  title: nameOf(customer),
})

type Props = { value?: AppointmentCustomer; onChange: (customer: AppointmentCustomer) => void }

/** Searches for a customer on the server. The chosen customer stays selected during later searches. */
export function CustomerSearch({ value, onChange }: Props) {
  const search = useSearch('Customer Search')
  const customers = useCustomers(search.settledText.trim())
  const chosen = choiceOf(value)

  // Choosing the same customer again does nothing: it would overwrite the details that the user has edited.
  const choose = (id: string) => {
    const found = customers.data?.find(({ customer_id }) => isSameId(customer_id, id))
    if (found && id !== chosen.id) onChange(found)
  }

  return (
    <SingleInputTag
      label={strings.CustomerDetails}
      placeholder="Select Customer"
      choices={choicesOf(customers, choiceOf)}
      known={[chosen]}
      search={search.placeholder}
      onSearch={search.onChange}
      value={chosen.id}
      onChange={choose}
    />
  )
}
