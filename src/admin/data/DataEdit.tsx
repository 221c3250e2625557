import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { Editor, type Mode } from '@/frames/Editor'
import { useForm } from '@/frames/form'
import { InputField } from '@/frames/FormFields'
import { updateCells } from '@/services/dataFiles'
import { rowsChanged } from './queries'
import { changesOf, savedFields, shownOf, toTexts, type Texts } from './records'

/** Shows and changes one record of a data file. Only the changed cells are sent. */
export function DataEdit() {
  const { forWhat, parentData, data } = useParams<'DataEdit'>()
  const { open, updateView } = useGo()
  const form = useForm(() => toTexts(data))
  const title = parentData.fileType ?? ''

  const modes: Record<typeof forWhat, Mode<Texts>> = {
    VIEW: { title, edit: () => open('DataEdit', { forWhat: 'EDIT', parentData, data }) },
    EDIT: { title, save: (texts) => updateCells(parentData, changesOf(data, texts)), keepsView: true },
  }

  const onSaved = () => {
    updateView('DataEdit', { data: savedFields(data, form.get()) })
    return rowsChanged()
  }

  return (
    <Editor form={form} mode={modes[forWhat]} onSaved={onSaved}>
      {shownOf(data).map(({ fieldName, displayName }) => (
        <InputField key={fieldName} form={form} name={fieldName} label={displayName ?? ''} placeholder="" />
      ))}
    </Editor>
  )
}
