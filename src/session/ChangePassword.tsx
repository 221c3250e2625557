import { useState } from 'react'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { useUnsaved } from '@/app/navigation/unsaved'
import { strings } from '@/app/strings'
import { showProblem, showToast } from '@/app/toast'
import { BottomFlatButton } from '@/app/widgets/Buttons'
import { EditField } from '@/app/widgets/Fields'
import { FormBody } from '@/app/widgets/Form'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { leaveSession, runCall } from '@/calls/runCall'
import { PasswordChecklist } from '@/lib/strong-password/PasswordChecklist'
import { isValidPassword } from '@/lib/strong-password/PasswordRules'
import { useScreenPrivacy } from '@/platform/screenPrivacy'
import { changeNewPassword } from '@/services/account'

/** Opened from the menus, or during sign-in if the password has expired. */
export function ChangePassword() {
  const { back } = useGo()
  const expired = useParams<'ChangePassword'>()
  const [current, setCurrent] = useState('')
  const [fresh, setFresh] = useState('')
  const [confirmation, setConfirmation] = useState('')
  const [wasSubmitted, setSubmitted] = useState(false)
  useScreenPrivacy()
  useUnsaved(() => Boolean(current || fresh || confirmation))

  const onPressSubmit = () => {
    setSubmitted(true)
    if (!current) return showProblem(strings.PleaseEnterCurrentPassword)
    const change = { tokenId: expired?.basicData.access_token, oldPass: current, newPass: fresh }
    const onOk = (_data: unknown, message: string) => {
      if (expired) back()
      else void leaveSession()
      showToast(message)
    }
    void runCall(changeNewPassword(change), onOk, { policy: 'noSession' })
  }

  return (
    <ContainerComponent>
      <TopNavigationBar title={strings.ChangePassword} left={<BackButton />} />
      <FormBody>
        <EditField
          kind="password"
          title={strings.CurrentPassword}
          value={current}
          isRefused={wasSubmitted && !current}
          onChange={setCurrent}
        />
        <EditField kind="newPassword" title={strings.NewPassword} value={fresh} onChange={setFresh} />
        <EditField kind="newPassword" title={strings.ConfirmPassword} value={confirmation} onChange={setConfirmation} />
        <PasswordChecklist newPassword={fresh} confirmPassword={confirmation} />
        <BottomFlatButton
          title={strings.Submit}
          disabled={!isValidPassword(fresh, confirmation)}
          onPress={onPressSubmit}
        />
      </FormBody>
    </ContainerComponent>
  )
}
