import { useRef } from 'react'
import { useGo } from '@/app/navigation/go'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { SwitchRow } from '@/app/widgets/Switch'
import { runRead, withBusyOverlay } from '@/calls/runCall'
import { useField } from '@/frames/form'
import { dailyTextBlastLimit, previewTextBlast } from '@/services/textBlasts'
import { BlastEditor } from './BlastEditor'
import type { BlastForm } from './blastForm'
import { lostLists } from './checks'
import { ConfirmingBackButton, SaveDraftButton } from './drafts'
import { Audience, Composer, DetailsSection, OfficeChoice, ResumeSection, StartFields } from './fields'
import { dailyLimitRequest, textBlastRequest } from './requests'
import { useBlastEditor, type EditorProps } from './useBlastEditor'

/** The editor of one-time blasts, their drafts and their templates */
export function NewBlast() {
  const editor = useBlastEditor('oneTime')
  const { open } = useGo()
  const { user } = useStore('user')
  const isWithinDailyLimit = useRef(false)

  async function preview(values: BlastForm) {
    if (!isWithinDailyLimit.current) {
      if (!(await runRead(dailyTextBlastLimit(dailyLimitRequest(values, editor.setting()))))) return
      isWithinDailyLimit.current = true
    }
    const previewParams = textBlastRequest(values, editor.setting())
    const warning = lostLists(values, editor.setting())
    await runRead(previewTextBlast(previewParams), (data) =>
      open('PreviewBlast', { forWhat: editor.forWhat, data, images: values.mediaIds, previewParams, warning }),
    )
  }

  return (
    <BlastEditor
      editor={editor}
      onPreview={(values) => withBusyOverlay(preview(values))}
      left={<ConfirmingBackButton editor={editor} />}
      saveButton={<SaveDraftButton editor={editor} />}
    >
      <Composer editor={editor} />
      <DetailsSection editor={editor} />
      <Audience editor={editor} suppressBlastsLabel={strings.RecipientsOfTextBlast} />
      <Schedule editor={editor} />
      <ResumeSection editor={editor} />
      <OfficeChoice
        editor={editor}
        question={`From which ${user.terminology?.office ?? ''}(s) would you like to send?`}
      />
    </BlastEditor>
  )
}

/** While the switch is off, the blast is sent right away and needs no start time. */
function Schedule({ editor }: EditorProps) {
  const { value, onChange } = useField(editor.form, 'isSchedule')
  return (
    <>
      <SwitchRow label={strings.Schedule} value={value} onChange={onChange} />
      {value && <StartFields editor={editor} />}
    </>
  )
}
