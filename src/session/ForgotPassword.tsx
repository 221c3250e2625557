import { useState } from 'react'
import { ask } from '@/app/ask'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { showProblem } from '@/app/toast'
import { BottomFlatButton } from '@/app/widgets/Buttons'
import { Textfield } from '@/app/widgets/Fields'
import { runCall } from '@/calls/runCall'
import { forgotPassword } from '@/services/account'
import { WelcomePage } from './WelcomePage'

/** Requests a password reset. The user receives an email with the next steps. */
export function ForgotPassword() {
  const { back } = useGo()
  const [username, setUsername] = useState('')
  const [wasSubmitted, setSubmitted] = useState(false)

  const onPressSubmit = () => {
    setSubmitted(true)
    if (!username.trim()) return showProblem(strings.PleaseEnterUsername)
    const onOk = (_data: unknown, message: string) => {
      ask(message)
      back()
    }
    void runCall(forgotPassword({ username }), onOk, { policy: 'noSession' })
  }

  return (
    <WelcomePage title={strings.ForgotPassword} text={strings.RequestPasswordReset} onBack={back}>
      <Textfield
        autoFocus
        kind="username"
        leftIcon="user-alt"
        placeholder={strings.Username}
        value={username}
        isRefused={wasSubmitted && !username.trim()}
        onChange={setUsername}
        returnKeyType="go"
        onSubmitEditing={onPressSubmit}
      />
      <BottomFlatButton round title={strings.Submit} onPress={onPressSubmit} />
    </WelcomePage>
  )
}
