import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { ask, confirm } from '@/app/ask'
import { useGo } from '@/app/navigation/go'
import { useOwnBack } from '@/app/navigation/useOwnBack'
import { strings } from '@/app/strings'
import { space } from '@/app/theme'
import { BottomFlatButton } from '@/app/widgets/Buttons'
import { BackButton } from '@/app/widgets/Frame'
import { ListFace } from '@/app/widgets/ListFaces'
import { Sheet } from '@/app/widgets/Sheet'
import { blastsChanged } from '@/blasts/queries'
import { unlessBusy } from '@/calls/runCall'
import { perform } from '@/frames/perform'
import { createDraftTextBlast, updateDraftTextBlast } from '@/services/textBlasts'
import { lostLists } from './checks'
import { draftRequest } from './requests'
import type { EditorProps } from './useBlastEditor'

/** Two buttons that save a one-time blast as a draft: one for the header, one below the form. */

function useSaveDraft({ form, checks, forWhat, setting }: EditorProps['editor']) {
  const { back, leave } = useGo()
  const [saveDraft, close] = forWhat === 'EDIT' ? [updateDraftTextBlast, leave] : [createDraftTextBlast, back]

  async function save() {
    const send = () => saveDraft(draftRequest(form.get(), setting()))
    if (await perform({ send, changed: () => blastsChanged('oneTime'), done: '' })) close()
  }

  return () => {
    if (!form.passes(checks)) return
    const isWaitingToBeSent = forWhat === 'EDIT' && setting().data?.status !== 'DRAFT'
    const question = [
      lostLists(form.get(), setting()),
      isWaitingToBeSent && 'As a draft, this text won’t be sent until you schedule it again.',
      strings.AreYouSure,
    ]
    confirm(question.filter(Boolean).join('\n\n'), { title: strings.Ok, run: unlessBusy(save) })
  }
}

/** Offers to discard the blast or save a draft, also when the user leaves by the system's back button or gesture. */
export function ConfirmingBackButton({ editor }: EditorProps) {
  const { back } = useGo()
  const saveDraft = useSaveDraft(editor)
  const onBack = () =>
    ask(strings.IfYouGoBackNowYourTextBlastEditsWillBeDiscarded, [
      { title: strings.Discard, kind: 'destroys', run: back },
      { title: strings.SaveDraft, kind: 'second', run: saveDraft },
      { title: strings.Cancel, kind: 'cancel' },
    ])

  useOwnBack(onBack)

  return <BackButton onPress={onBack} />
}

export function SaveDraftButton({ editor }: EditorProps) {
  const saveDraft = useSaveDraft(editor)
  const [isOpen, setOpen] = useState(false)
  const closeAnd = (run: () => void) => () => {
    setOpen(false)
    run()
  }

  return (
    <>
      <BottomFlatButton kind="second" title={strings.SaveDraft} onPress={() => setOpen(true)} />
      <Sheet open={isOpen} title={strings.SaveDraft} onClosed={() => setOpen(false)}>
        {() => (
          <SaveDraftView
            onPressSaveDraft={closeAnd(saveDraft)}
            onPressSaveTamplate={closeAnd(() => editor.form.set({ isTemplate: true }))}
          />
        )}
      </Sheet>
    </>
  )
}

const SaveDraftView = ({
  onPressSaveDraft,
  onPressSaveTamplate,
}: Record<'onPressSaveDraft' | 'onPressSaveTamplate', () => void>) => (
  <>
    <ListFace
      icon="file-alt"
      title={strings.WouldYouLikeToSaveThisTextBlastAsATemplate}
      text={strings.TemplatesSaveYouTimeLaterWhenReusingFrequentlyUsedTextBlasts}
    />
    <View style={styles.buttons}>
      <BottomFlatButton title={strings.SaveAsADraft} onPress={onPressSaveDraft} />
      <BottomFlatButton kind="second" title={strings.SaveAsATemplate} onPress={onPressSaveTamplate} />
    </View>
  </>
)

const styles = StyleSheet.create({ buttons: { gap: space.m, paddingHorizontal: space.xl } })
