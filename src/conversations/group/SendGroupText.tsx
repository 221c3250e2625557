import dayjs, { type Dayjs } from 'dayjs'
import { useRef, useState } from 'react'
import { Keyboard, StyleSheet } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { useParams, type Routes } from '@/app/navigation/routes'
import { useUnsaved } from '@/app/navigation/unsaved'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { showProblem, showToast } from '@/app/toast'
import { isOn, isSameId, mayBeSameId } from '@/app/values'
import { Button } from '@/app/widgets/Buttons'
import { officeChoices } from '@/app/widgets/choices'
import { SingleTag } from '@/app/widgets/Choosers'
import { DatePicker } from '@/app/widgets/DatePicker'
import { Labelled } from '@/app/widgets/Fields'
import { FormBody } from '@/app/widgets/Form'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { IconButton } from '@/app/widgets/IconButton'
import { Note } from '@/app/widgets/Layout'
import { Options } from '@/app/widgets/Options'
import { Text } from '@/app/widgets/Text'
import { useOfficesOf } from '@/calls/lists'
import { runCall } from '@/calls/runCall'
import { deviceFiles } from '@/composer/attachments'
import { CannedMessageSheet } from '@/composer/CannedMessageSheet'
import { MessageSlot } from '@/composer/MessageSlot'
import { buildGroupRequest } from '@/composer/requests'
import { ownSignature } from '@/composer/writing'
import { sendGroupMessage } from '@/services/groupTexts'
import { firstText, isMessage, withCanned, withSignatureToggled, type GroupText } from './groupText'

function audienceOf({ forWhat, data }: Routes['SendGroupText']) {
  if (forWhat === 'CONTACT') {
    const customerNumbers = data.map(({ mobile }) => mobile ?? '')
    return {
      label: strings.SelectedContacts,
      name: String(data.length),
      to: { customerNumbers },
      clientId: data[0]?.clientId,
    }
  }
  return {
    label: strings.SelectedTag,
    name: `${data.tagName ?? ''} (${data.uniqueContactCount ?? 0}/${data.totalContactCount ?? 0})`,
    to: { customerNumbers: [], customerTag: data.id },
    clientId: data.clientId,
  }
}

/** On a tablet, the contact list stays visible, and the user can deselect all contacts while writing the text. */
const isWithoutRecipients = ({ forWhat, data }: Routes['SendGroupText']) => forWhat === 'CONTACT' && data.length === 0

/**
 * Support users can select contacts of several clients, but a client's office can only text that client's customers.
 */
const hasSeveralClients = ({ forWhat, data }: Routes['SendGroupText']) =>
  forWhat === 'CONTACT' && data.some(({ clientId }) => !mayBeSameId(clientId, data[0]?.clientId))

/** The screen for a text to all contacts with a tag, or to the contacts that were selected in the contact list. */
export function SendGroupText() {
  const params = useParams<'SendGroupText'>()
  const offersMedia = isOn(useStore('user').user.mmsInGroupText)
  const { close } = useGo()
  const audience = audienceOf(params)
  const offices = useOfficesOf(audience)
  const signature = ownSignature()

  const [message, setMessage] = useState<GroupText>({ text: firstText(signature), media: [] })
  const [chosenOffice, setChosenOffice] = useState<string>()
  const [lastTime, setLastTime] = useState<Dayjs>()
  const [sheet, setSheet] = useState<'canned' | 'sendOptions' | 'time'>()
  const isSending = useRef(false)
  useUnsaved(() => message.text !== firstText(signature) || message.media.length > 0)

  const office = offices.data?.find(({ officeId }) => isSameId(officeId, chosenOffice)) ?? offices.data?.[0]
  const isSigned = message.text.includes(signature)
  const closeSheet = () => setSheet(undefined)

  async function send(at?: Dayjs) {
    // Accounts without an office may send. But while the offices aren't loaded, the sender's number is unknown.
    if (!offices.data) return showProblem(strings.PleaseSelectOffice)
    if (isSending.current) return
    isSending.current = true
    Keyboard.dismiss()
    const request = buildGroupRequest({ ...message, to: audience.to, officeId: office?.officeId, at })
    await runCall(sendGroupMessage(request, deviceFiles(message.media)), () => {
      if (params.forWhat === 'CONTACT') params.clearContactCache?.()
      close()
      showToast(strings.GroupTextSent)
    })
    isSending.current = false
  }

  function schedule(at: Dayjs) {
    setLastTime(at)
    closeSheet()
    void send(at)
  }

  return (
    <ContainerComponent>
      <TopNavigationBar
        title={strings.SendGroupText}
        left={<BackButton />}
        right={
          <Button
            title={strings.Send}
            disabled={!isMessage(message, signature) || isWithoutRecipients(params) || hasSeveralClients(params)}
            onPress={() => void send()}
            onLongPress={() => setSheet('sendOptions')}
          />
        }
      />
      <FormBody>
        <Text style={styles.audience}>
          {audience.label}: <Text as="strongName">{audience.name}</Text>
        </Text>
        {hasSeveralClients(params) && (
          <Note>These contacts belong to different clients. Please select contacts of only one.</Note>
        )}
        <Labelled title={strings.SelectOffice}>
          <SingleTag
            label={strings.SelectOffice}
            placeholder={strings.SelectOffice}
            choices={officeChoices(offices)}
            value={String(office?.officeId ?? '')}
            onChange={setChosenOffice}
          />
        </Labelled>
        <MessageSlot
          kind="groupText"
          title={strings.Message}
          text={message.text}
          media={message.media}
          onChange={(change) => setMessage({ ...message, ...change })}
          offersMedia={offersMedia}
          tools={
            <>
              <IconButton icon="comment-dots" label={strings.MessageTemplates} onPress={() => setSheet('canned')} />
              {signature !== '' && (
                <IconButton
                  icon="signature"
                  label={strings.Signature}
                  isOn={isSigned}
                  color={isSigned ? color.themeBlue : color.themeIconGray}
                  onPress={() => setMessage({ ...message, text: withSignatureToggled(message.text, signature) })}
                />
              )}
            </>
          }
        />
      </FormBody>
      <CannedMessageSheet
        open={sheet === 'canned'}
        onClosed={closeSheet}
        onSelect={({ message: text }, media) =>
          setMessage(withCanned(message, { text: text ?? '', media: offersMedia ? media : [] }, signature))
        }
      />
      <Options
        open={sheet === 'sendOptions'}
        title={strings.SendGroupText}
        onClosed={closeSheet}
        options={[
          { title: strings.SendNow, icon: 'paper-plane', run: () => void send() },
          { title: strings.ScheduleForLater, icon: 'calendar-alt', run: () => setSheet('time') },
        ]}
      />
      {sheet === 'time' && (
        <DatePicker
          title={strings.ScheduleForLater}
          mode="datetime"
          value={lastTime}
          min={dayjs()}
          onSubmit={schedule}
          onClose={closeSheet}
        />
      )}
    </ContainerComponent>
  )
}

const styles = StyleSheet.create({ audience: { color: color.gray } })
