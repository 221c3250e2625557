import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { tagChoices, toChoice } from '@/app/widgets/choices'
import { contactListChoices, keywordsChanged, useContactLists } from '@/calls/accountLists'
import { ownAccount, useClientTags } from '@/calls/lists'
import { Editor, type Mode } from '@/frames/Editor'
import { required, useForm, type Check } from '@/frames/form'
import { ChoiceField, InputField } from '@/frames/FormFields'
import { createShortCodeKeyword, updateShortCodeKeyword, type ShortCodeKeyword } from '@/services/keywords'

type Values = { keyword: string; tagId: string; listShortName: string }

const toValues = (data?: ShortCodeKeyword): Values => ({
  keyword: data?.keyword ?? '',
  tagId: String(data?.tagDetails?.id ?? ''),
  listShortName: data?.listShortName ?? '',
})

const checks: Check<Values>[] = [required('keyword', strings.PleaseEnterKeyword)]

const adding: Mode<Values> = {
  title: strings.NewKeyword,
  save: ({ keyword, ...links }) => createShortCodeKeyword({ shortCodeKeyword: keyword.trim(), ...links }),
  done: 'Shortcode keyword created successfully',
}

const editing = ({ id }: ShortCodeKeyword): Mode<Values> => ({
  title: strings.Edit,
  button: strings.Update,
  save: ({ keyword, ...links }) => updateShortCodeKeyword({ keyword: keyword.trim(), ...links, keywordId: id }),
  done: 'Shortcode keyword updated successfully',
})

/** Adds, shows and edits a keyword, with the contact list and the tag that it is linked to. */
export function AddShortcode() {
  const { forWhat, data } = useParams<'AddShortcode'>()
  const { open } = useGo()
  const form = useForm(() => toValues(data))
  const lists = contactListChoices(useContactLists(ownAccount))
  const tags = tagChoices(useClientTags(ownAccount))
  const ownTag = toChoice({ id: data?.tagDetails?.id ?? '', title: data?.tagDetails?.tagName })
  const mode = !data
    ? adding
    : forWhat === 'EDIT'
      ? editing(data)
      : { title: strings.Keyword, edit: () => open('AddShortcode', { forWhat: 'EDIT', data }) }

  return (
    <Editor form={form} mode={mode} checks={checks} onSaved={keywordsChanged}>
      <InputField form={form} name="keyword" label={strings.Keyword} autoCorrect={false} />
      <ChoiceField
        form={form}
        name="listShortName"
        label={strings.SelectContact}
        placeholder={strings.SelectContact}
        choices={lists}
      />
      <ChoiceField
        form={form}
        name="tagId"
        label={strings.SelectTag}
        placeholder={strings.SelectTag}
        choices={tags}
        known={[ownTag]}
      />
    </Editor>
  )
}
