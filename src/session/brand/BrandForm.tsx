import { strings } from '@/app/strings'
import { Button } from '@/app/widgets/Buttons'
import { FormBody } from '@/app/widgets/Form'
import { BackButton, TopNavigationBar } from '@/app/widgets/Frame'
import { FullSheet } from '@/app/widgets/Overlay'
import { useForm, useValue } from '@/frames/form'
import { Fields } from '@/frames/FormFields'
import type { BrandRegistration } from '@/services/brand'
import { fieldsOf, problemOf, toRegistration, type BrandKind } from './fields'

const titles = { company: 'Company Registration', owner: 'Sole Proprietor Registration' }

type Props = {
  kind: BrandKind
  initialValues: BrandRegistration
  /** Called with what the user has entered so far */
  onClose: (values: BrandRegistration) => void
  onSubmit: (brand: BrandRegistration) => void
}

/** The registration form. It stays open until the caller closes it. */
export function BrandForm({ kind, initialValues, onClose, onSubmit }: Props) {
  const form = useForm(() => initialValues)
  const country = useValue(form, (values) => values.country)
  const rows = fieldsOf(kind, country, () => form.set({ state: '' }))

  const close = () => onClose(form.get())
  const onPressNext = () => {
    if (form.passes([(values) => problemOf(kind, values)])) onSubmit(toRegistration(kind, form.get()))
  }

  return (
    <FullSheet title={titles[kind]} onClose={close} hasForm>
      <TopNavigationBar
        title={titles[kind]}
        left={<BackButton onPress={close} />}
        right={<Button title={strings.Next} onPress={onPressNext} />}
      />
      <FormBody>
        <Fields form={form} rows={rows} />
      </FormBody>
    </FullSheet>
  )
}
