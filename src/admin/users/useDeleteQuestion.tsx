import { useState } from 'react'
import { strings } from '@/app/strings'
import { DialogInput } from '@/app/widgets/DialogInput'

const WORD = 'DELETE'

type Question = { username: string; answer: (agrees: boolean) => void }

/**
 * Asks the user to type a word before an action that also deletes a user's appointments. The caller has to render
 * `deleteDialog`.
 */
export function useDeleteQuestion() {
  const [question, setQuestion] = useState<Question>()
  return {
    /** Resolves to true if the word was typed and confirmed. */
    agreesToDelete: (username: string) =>
      new Promise<boolean>((answer) => setQuestion({ username, answer })).finally(() => setQuestion(undefined)),
    deleteDialog: question && <DeleteDialog {...question} />,
  }
}

function DeleteDialog({ username, answer }: Question) {
  const [typed, setTyped] = useState('')
  return (
    <DialogInput
      title={strings.AppName}
      message={`Delete ${username}? All the appointments for this user will also be deleted. This action cannot be reversed once done.`}
      placeholder={`Type "${WORD}"`}
      kind="capitals"
      maxLength={WORD.length}
      value={typed}
      onChange={setTyped}
      cancel={{ title: strings.Cancel, onPress: () => answer(false) }}
      submit={{ title: strings.Confirm, destroys: true, onPress: () => typed === WORD && answer(true) }}
    />
  )
}
