import { useState } from 'react'
import { shallowEqual } from 'react-redux'
import { ask } from '@/app/ask'
import { strings } from '@/app/strings'
import { DialogInput } from '@/app/widgets/DialogInput'
import { runCall } from '@/calls/runCall'
import {
  createBrand,
  send10DLCAuthenticationCode,
  verify10DLCAuthenticationCode,
  type BrandRegistration,
} from '@/services/brand'
import { BrandForm } from './BrandForm'
import { emptyForm, withDash, type BrandKind } from './fields'

const WHY = `Under the new Telecom requirements, you must update the account information to avoid messages being blocked. It will take just a minute.

Do you have a Federal EIN Number (not SSN) or are you a Sole Proprietor without an EIN?`

type Step = { is: 'ein' } | { is: 'company' } | { is: 'owner' } | { is: 'filed' } | { is: 'code'; phoneNumber: string }

type Props = {
  isOpen: boolean
  /** The token of an unfinished sign-in. Default: the session's token. */
  tokenId?: string
  /** Shows the error for a tax number that is too short */
  showMessage: (message: string) => void
  /** The user has closed the flow without registering or skipping it. */
  onClose: () => void
  /** The user wants to register later. */
  onSkip: () => void
  onDone: () => void
}

/**
 * Registers the business with the phone carriers (10DLC): its tax number, a form, and a code for the owner's mobile
 * phone. What was entered is kept while the component is closed, for example by a notification. So another user needs
 * another `key`.
 */
export function BrandFlow({ isOpen, tokenId, showMessage, onSkip, ...leaving }: Props) {
  const [step, setStep] = useState<Step>({ is: 'ein' })
  const [ein, setEin] = useState('')
  const [code, setCode] = useState('')
  /** The owner's registration that the server has accepted. Its phone may still have to be verified. */
  const [filed, setFiled] = useState<BrandRegistration>()
  const [entered, setEntered] = useState<{ kind: BrandKind; values: BrandRegistration }>()

  const onClose = () => {
    setStep({ is: 'ein' })
    leaving.onClose()
  }
  const onDone = () => {
    setStep({ is: 'ein' })
    leaving.onDone()
  }

  function file(kind: BrandKind, brand: BrandRegistration) {
    setEntered({ kind, values: brand })
    if (shallowEqual(filed, brand)) return offerCode(brand.mobilePhone)
    const onFiled = () => {
      if (kind === 'company') {
        setStep({ is: 'filed' })
        ask('Successfully Verified', [{ title: strings.Ok, run: onDone }])
      } else {
        setFiled(brand)
        offerCode(brand.mobilePhone)
      }
    }
    void runCall(createBrand({ ...brand, tokenId }), onFiled, { policy: 'noSessionServerMessage' })
  }

  const offerCode = (phoneNumber: string) =>
    ask(
      `Last step is verification of your Mobile phone. You'll receive a message on ${phoneNumber} with a code xxxxx. Please reply YES`,
      [
        { title: strings.SkipForNow, kind: 'cancel', run: onDone },
        { title: strings.StartVerification, run: () => sendCode(phoneNumber) },
      ],
    )

  const sendCode = (phoneNumber: string) =>
    void runCall(send10DLCAuthenticationCode({ phoneNumber, tokenId }), () => setStep({ is: 'code', phoneNumber }), {
      policy: 'noSessionServerMessage',
    })

  if (!isOpen) return null
  switch (step.is) {
    case 'ein':
      return (
        <DialogInput
          title="New Telecom Certification (10DLC) Required"
          message={WHY}
          placeholder="Enter your EIN Number (not SSN)"
          kind="digits"
          maxLength={10}
          value={ein}
          onChange={(text) => !text.includes('.') && setEin(withDash(ein, text))}
          link={{ title: "I Don't have an EIN number", onPress: () => setStep({ is: 'owner' }) }}
          cancel={{ title: strings.SkipForNow, onPress: onSkip }}
          submit={{
            title: strings.Next,
            onPress: () =>
              ein.length < 10 ? showMessage('Please enter a valid EIN number.') : setStep({ is: 'company' }),
          }}
          onClose={onClose}
        />
      )
    case 'company':
    case 'owner': {
      const kind = step.is
      const values = entered?.kind === kind ? entered.values : emptyForm(kind)
      return (
        <BrandForm
          kind={kind}
          initialValues={kind === 'company' ? { ...values, ein } : values}
          onClose={(unfinished) => {
            setEntered({ kind, values: unfinished })
            onClose()
          }}
          onSubmit={(brand) => file(kind, brand)}
        />
      )
    }
    case 'filed':
      return null
    case 'code':
      return (
        <DialogInput
          title={strings.YourVerificationCode}
          message="Please enter the 6-digit verification code"
          placeholder="XXXXXX"
          kind="code"
          maxLength={6}
          value={code}
          onChange={setCode}
          cancel={{ title: strings.Cancel, onPress: onClose }}
          submit={{
            title: strings.Verify,
            onPress: () =>
              void runCall(
                verify10DLCAuthenticationCode({ phoneNumber: step.phoneNumber, authenticationCode: code, tokenId }),
                onDone,
                { policy: 'noSessionServerMessage' },
              ),
          }}
        />
      )
  }
}
