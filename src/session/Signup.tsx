import { useState } from 'react'
import { type TextInputProps } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { useOwnBack } from '@/app/navigation/useOwnBack'
import { openLink } from '@/app/openLink'
import { settings } from '@/app/settings'
import { strings } from '@/app/strings'
import { isEmail } from '@/app/stringUtils'
import { showProblem } from '@/app/toast'
import type { IconName } from '@/app/widgets/AppIcon'
import { BottomFlatButton, CheckBox, ImageTextButton } from '@/app/widgets/Buttons'
import { Textfield, type FieldKind } from '@/app/widgets/Fields'
import { runCall } from '@/calls/runCall'
import {
  completeRegistrationForNewLiteClient,
  getOneTimePassword,
  saveClientMobileNumber,
  signUpNewClientLite,
  verifyOneTimePassword,
} from '@/services/account'
import { serializeURL } from '@/services/http'
import type { SignUpData } from './routes'
import { WelcomePage } from './WelcomePage'

type Person = Omit<SignUpData, 'mobile'>
type PersonField = { field: keyof Person; placeholder: string; leftIcon: IconName; kind?: FieldKind } & TextInputProps

const personFields: PersonField[] = [
  { field: 'firstName', placeholder: strings.FirstName, leftIcon: 'user-alt', autoComplete: 'given-name' },
  { field: 'lastName', placeholder: strings.LastName, leftIcon: 'user-alt', autoComplete: 'family-name' },
  { field: 'companyName', placeholder: strings.Company, leftIcon: 'building', autoComplete: 'organization' },
  { field: 'email', placeholder: strings.Email, leftIcon: 'envelope', kind: 'email' },
]

const nobody: Person = { firstName: '', lastName: '', companyName: '', email: '' }

/** First step of opening a trial account: the user's name, company and email. */
export function Signup() {
  const { open, back } = useGo()
  const [person, setPerson] = useState(nobody)
  const [agrees, setAgrees] = useState(false)
  const [wasSubmitted, setSubmitted] = useState(false)
  const isComplete = agrees && Object.values(person).every((text) => text.trim())

  const onPressCreate = () => {
    const { firstName, lastName, companyName, email } = person
    setSubmitted(true)
    if (!isEmail(email.trim())) return showProblem(strings.PleaseEnterValidEmail)
    const trimmed = {
      firstName: firstName.trim(),
      lastName: lastName.trim(),
      companyName: companyName.trim(),
      email: email.trim(),
    }
    void runCall(
      signUpNewClientLite(trimmed),
      ({ data }) => open('Signup2', { clientId: data?.newClientId ?? 0, data: person }),
      { policy: 'noSession' },
    )
  }

  return (
    <WelcomePage title={strings.CreateYourQuilloryAccount} text={strings.TryItFreeFor14Days} onBack={back}>
      {personFields.map(({ field, ...rest }) => (
        <Textfield
          key={field}
          autoCapitalize="none"
          {...rest}
          value={person[field]}
          isRefused={wasSubmitted && field === 'email' && !isEmail(person.email.trim())}
          onChange={(text) => setPerson((old) => ({ ...old, [field]: text }))}
        />
      ))}
      <CheckBox label={strings.IAgreeToThe} checked={agrees} onChange={setAgrees}>
        <ImageTextButton title={strings.TermsOfService} onPress={() => void openLink(settings.privacyPolicyUrl)} />
      </CheckBox>
      <BottomFlatButton round title={strings.CreateMyAccount} disabled={!isComplete} onPress={onPressCreate} />
    </WelcomePage>
  )
}

/** Second step: the mobile number, to which the server sends a code. */
export function Signup2() {
  const { open, back } = useGo()
  const { clientId, data } = useParams<'Signup2'>()
  const [mobile, setMobile] = useState('')
  const phoneNumber = mobile.trim()

  const saveAndSendCode = async () => {
    const saved = await saveClientMobileNumber({ newClientId: clientId, mobileNumber: phoneNumber })
    return saved.status ? getOneTimePassword({ phoneNumber }) : saved
  }
  const onPressText = () =>
    void runCall(
      saveAndSendCode(),
      () => open('Signup3', { clientId, mobile: phoneNumber, data: { ...data, mobile } }),
      { policy: 'noSession' },
    )

  return (
    <WelcomePage title={strings.VerifyYourAccount} text={strings.VerifyDesc} onBack={back}>
      <Textfield
        autoFocus
        kind="phone"
        leftIcon="mobile-alt"
        placeholder={strings.Mobile}
        value={mobile}
        onChange={setMobile}
      />
      <BottomFlatButton round title={strings.TextMyCode} disabled={!phoneNumber} onPress={onPressText} />
    </WelcomePage>
  )
}

/** Third step: the user enters the code, which completes the registration. */
export function Signup3() {
  const { open, back } = useGo()
  const { clientId, mobile, data } = useParams<'Signup3'>()
  const [code, setCode] = useState('')
  const otp = code.trim()

  const verifyAndComplete = async () => {
    const verified = await verifyOneTimePassword({ phoneNumber: mobile, otp })
    return verified.status ? completeRegistrationForNewLiteClient({ newClientId: clientId }) : verified
  }
  const onPressVerify = () =>
    void runCall(verifyAndComplete(), () => open('Signup4', { data }), { policy: 'noSession' })
  const onPressResend = () =>
    void runCall(getOneTimePassword({ phoneNumber: mobile }), undefined, { policy: 'noSession' })

  return (
    <WelcomePage title={strings.VerifyYourAccount} text={`${strings.VerifyDesc2} ${mobile}`} onBack={back}>
      <Textfield
        autoFocus
        secureTextEntry
        kind="code"
        leftIcon="lock"
        placeholder="OTP"
        maxLength={6}
        value={code}
        onChange={setCode}
      />
      <BottomFlatButton round title={strings.Verify} disabled={otp.length < 4} onPress={onPressVerify} />
      <BottomFlatButton round kind="second" title={strings.ResendCode} onPress={onPressResend} />
    </WelcomePage>
  )
}

/** The URL of the form that books the activation call, with the known values filled in. */
const bookingUrl = ({ firstName, lastName, mobile = '', email }: SignUpData) =>
  `${settings.bookingSiteUrl}quillory/ac?${serializeURL({
    s: 'free-trial-form',
    first_name: firstName,
    last_name: lastName,
    phone_number: mobile,
    email,
    skip_form: 1,
  })}`

/** Last step: the account is open, and the server sends its credentials by email. */
export function Signup4() {
  const { backToFirst } = useGo()
  const { data } = useParams<'Signup4'>()
  // Going back to the code step makes no sense after the registration, so Back leads to the first screen.
  useOwnBack(backToFirst)
  return (
    <WelcomePage title={strings.Congratulations} text={strings.CongratulationsDesc}>
      <BottomFlatButton round title={strings.ScheduleActivationCall} onPress={() => void openLink(bookingUrl(data))} />
      <BottomFlatButton round kind="second" title={strings.Login} onPress={backToFirst} />
    </WelcomePage>
  )
}
