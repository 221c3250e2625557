import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { ask } from '@/app/ask'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { showProblem } from '@/app/toast'
import { BottomFlatButton } from '@/app/widgets/Buttons'
import { wordChoices } from '@/app/widgets/choices'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { IconButton } from '@/app/widgets/IconButton'
import { TwoColumns } from '@/app/widgets/Layout'
import { ListFace } from '@/app/widgets/ListFaces'
import { runCall, unlessBusy } from '@/calls/runCall'
import { failOnDevice } from '@/composer/fileOptions'
import { Editor, WithRecord, type Mode } from '@/frames/Editor'
import { useForm, type Form } from '@/frames/form'
import { ChoiceField, InputField } from '@/frames/FormFields'
import { perform } from '@/frames/perform'
import { useScreenPrivacy } from '@/platform/screenPrivacy'
import { scanText } from '@/platform/textScan'
import {
  chargeTestAmount,
  createPaymentProfile,
  deletePaymentProfile,
  updatePaymentProfile,
  type PaymentProfile,
} from '@/services/payments'
import { CARD_TYPES, checks, handleCardNumber, handleExpiry, toRequest, toValues, type CardValues } from './cardForm'
import { cardsChanged, useCards } from './queries'
import { readCard } from './readCard'

/** Adds, changes or deletes the card that the account pays with. An account has only one. */
export function PaymentInfo() {
  useScreenPrivacy()
  return (
    <WithRecord title={strings.PaymentProfile} record={useCards()}>
      {([stored]) => (stored ? <CardForm stored={stored} /> : <NoCard />)}
    </WithRecord>
  )
}

function NoCard() {
  const [isAdding, setAdding] = useState(false)
  if (isAdding) return <CardForm />
  return (
    <ContainerComponent>
      <TopNavigationBar title={strings.PaymentProfile} left={<BackButton />} />
      <ListFace
        icon="credit-card"
        title="No Payment Profile found"
        button={{ title: strings.AddPaymentProfile, onPress: () => setAdding(true) }}
      />
    </ContainerComponent>
  )
}

/** Offers to test a changed card with a charge of $1. If that fails the form stays open, for another card. */
function offerTestCharge(leave: () => void) {
  const charge = unlessBusy(() =>
    runCall(chargeTestAmount(), () =>
      ask(
        'Success. The temporary $1 charge may take 2-3 business days to disappear from your bank transaction history.',
        [{ title: strings.Ok, run: leave }],
        strings.Status,
      ),
    ),
  )
  ask('For validation purposes, a temporary $1 charge will be made and it will be voided. Okay?', [
    { title: strings.No, kind: 'cancel', run: leave },
    { title: strings.Yes, run: charge },
  ])
}

function CardForm({ stored }: { stored?: PaymentProfile }) {
  const { close } = useGo()
  const form = useForm(() => toValues(stored))

  const mode: Mode<CardValues> = stored
    ? {
        button: strings.Update,
        buttonAt: 'foot',
        async next(values) {
          const send = () => updatePaymentProfile(toRequest(values), stored)
          if (!(await perform({ send, changed: cardsChanged }))) return
          form.markSaved()
          offerTestCharge(close)
        },
      }
    : { button: strings.AddPaymentProfile, buttonAt: 'foot', save: (values) => createPaymentProfile(toRequest(values)) }

  async function onPressDelete(card: PaymentProfile) {
    const isGone = await perform({
      question: strings.AreYouSureWantToDelete,
      answers: { kind: 'destroys' },
      send: () => deletePaymentProfile(card),
      changed: cardsChanged,
    })
    if (isGone) close()
  }

  return (
    <Editor
      form={form}
      mode={{ title: strings.PaymentProfile, ...mode }}
      checks={checks}
      onSaved={cardsChanged}
      belowButton={
        stored?.clientProfileId ? (
          <BottomFlatButton kind="destroys" title={strings.Delete} onPress={() => void onPressDelete(stored)} />
        ) : null
      }
    >
      <CardFields form={form} />
    </Editor>
  )
}

const cardTypes = wordChoices(Object.values(CARD_TYPES))

/** Keeps keyboards and browsers from storing the card's data. */
const secret = { kind: 'digits', autoComplete: 'off', autoCorrect: false, importantForAutofill: 'no' } as const

function CardFields({ form }: { form: Form<CardValues> }) {
  const onClickScanCard = () =>
    void scanText().then((texts) => {
      if (!texts) return
      const card = readCard(texts)
      if (card) form.set(card)
      else showProblem('No card number could be read. Please try again, or type it.')
    }, failOnDevice)

  return (
    <>
      <View>
        <InputField
          form={form}
          name="cardNumber"
          label={strings.CardNumber}
          placeholder="XXXX XXXX XXXX XXXX"
          maxLength={19}
          format={handleCardNumber}
          {...secret}
        />
        <IconButton
          icon="camera"
          label="Scan card"
          color={color.themeBlue}
          onPress={onClickScanCard}
          style={styles.scan}
        />
      </View>
      <TwoColumns>
        <InputField
          form={form}
          name="cardExpiryDate"
          label={strings.CardExpiryDate}
          placeholder="XX/XX"
          maxLength={5}
          format={handleExpiry}
          {...secret}
        />
        <InputField form={form} name="cardCode" label={strings.CardCode} placeholder="XXX" maxLength={4} {...secret} />
      </TwoColumns>
      <ChoiceField
        form={form}
        name="cardType"
        label={strings.CardType}
        placeholder={strings.SelectCardType}
        choices={cardTypes}
      />
      <InputField form={form} name="nameOnCard" label={strings.NameOnCard} placeholder="" kind="name" />
      <InputField form={form} name="address" label={strings.Address} placeholder="" />
      <TwoColumns>
        <InputField form={form} name="city" label={strings.City} placeholder="" />
        <InputField form={form} name="state" label={strings.State} placeholder="" />
      </TwoColumns>
      <TwoColumns>
        <InputField form={form} name="zip" label={strings.Zip} placeholder="" kind="digits" maxLength={5} />
        <InputField form={form} name="country" label={strings.Country} placeholder="" />
      </TwoColumns>
    </>
  )
}

const styles = StyleSheet.create({
  scan: { position: 'absolute', right: 2, bottom: 2 },
})
