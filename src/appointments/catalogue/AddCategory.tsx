/*
 * Shows one form in three modes, which the route's parameters decide: adding without a record,
 * updating with a record and `EDIT`, and otherwise viewing, where the edit action opens this
 * screen again with the same record. `Editor` receives the form, the mode and the checks, and gets
 * `categoriesChanged` as its callback for a save.
 */
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { CancelButton } from '@/app/widgets/Frame'
import { categoriesChanged } from '@/appointments/queries'
import { Editor, type Mode } from '@/frames/Editor'
import { required, useForm, type Check } from '@/frames/form'
import { InputField } from '@/frames/FormFields'
import { addNewCategory, updateServiceCategory, type ServiceCategory } from '@/services/serviceCatalog'

type Values = { name: string; description: string }

const checks: Check<Values>[] = [required('name', strings.PleaseFillRequiredFields)]

const adding: Mode<Values> = {
  title: strings.NewCategories,
  failure: { policy: 'serverMessage' },
  save: ({ name, description }) => addNewCategory({ name: name.trim(), description: description.trim() }),
}

const editing = (category: ServiceCategory): Mode<Values> => ({
  title: `${strings.Edit} ${strings.Category}`,
  button: strings.Update,
  failure: { policy: 'serverMessage' },
  // The form shows a missing description as an empty text. If it is still empty, undefined is
  // sent, so that saving a new name alone doesn't also send an empty description. Clearing an
  // existing description does send the empty text.
  save: ({ name, description }) =>
    updateServiceCategory({
      id: category.id,
      name: name.trim(),
      description: category.description == null && description === '' ? undefined : description.trim(),
    }),
})

/** Adds, shows and changes a category of services. */
export function AddCategory() {
  const { forWhat, data } = useParams<'AddCategory'>()
  const { open } = useGo()
  const form = useForm(() => ({ name: data?.name ?? '', description: data?.description ?? '' }))
  // The record is tested first: without one, the mode is adding, whatever `forWhat` says.
  const mode = !data
    ? adding
    : forWhat === 'EDIT'
      ? editing(data)
      : { title: strings.Category, edit: () => open('AddCategory', { forWhat: 'EDIT', data }) }

  return (
    <Editor form={form} mode={mode} checks={checks} onSaved={categoriesChanged} left={<CancelButton />}>
      <InputField form={form} name="name" label={strings.Name} star />
      <InputField form={form} name="description" label={strings.Description} multiline />
    </Editor>
  )
}
