import { useRef } from 'react'
import { covering, runCall } from '@/app/calls/runCall'
import { useField } from '@/app/frames/form'
import { useGo } from '@/app/navigation/go'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { SwitchRow } from '@/app/widgets/Switch'
import { dailyTextBlastLimit, previewTextBlast } from '@/services/textBlasts'
import { BlastEditor } from './BlastEditor'
import type { BlastForm } from './blastForm'
import { AskingBackButton, SaveDraftButton } from './drafts'
import { Audience, Composer, Naming, OfficeChoice, Resuming, Start } from './fields'
import { dailyLimitRequest, textBlastRequest } from './requests'
import { useBlastEditor, type EditorProps } from './useBlastEditor'

/** Composes a one-time blast, its draft or its template. */
export function NewBlast() {
  const editor = useBlastEditor('oneTime')
  const { open } = useGo()
  const { user } = useStore('user')
  const isWithinDailyLimit = useRef(false)

  async function preview(values: BlastForm) {
    if (!isWithinDailyLimit.current) {
      if (!(await runCall(dailyTextBlastLimit(dailyLimitRequest(values, editor.setting()))))) return
      isWithinDailyLimit.current = true
    }
    const previewParams = textBlastRequest(values, editor.setting())
    await runCall(previewTextBlast(previewParams), (data) =>
      open('PreviewBlast', { forWhat: editor.forWhat, data, images: values.mediaIds, previewParams }),
    )
  }

  return (
    <BlastEditor
      editor={editor}
      onPreview={(values) => covering(preview(values))}
      left={<AskingBackButton editor={editor} />}
      keepButton={<SaveDraftButton editor={editor} />}
    >
      <Composer editor={editor} />
      <Naming editor={editor} />
      <Audience editor={editor} earlier={strings.RecipientsOfTextBlast} />
      <Schedule editor={editor} />
      <Resuming editor={editor} />
      <OfficeChoice
        editor={editor}
        question={`From which ${user.terminology?.office ?? ''}(s) would you like to send?`}
      />
    </BlastEditor>
  )
}

/** Switched off, the blast goes out at once. */
function Schedule({ editor }: EditorProps) {
  const { value, onChange } = useField(editor.form, 'isSchedule')
  return (
    <>
      <SwitchRow label={strings.Schedule} value={value} onChange={onChange} />
      {value && <Start editor={editor} />}
    </>
  )
}
