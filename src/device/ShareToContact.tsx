import { useRef, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { showProblem } from '@/app/toast'
import { Text } from '@/app/widgets/Text'
import { fail } from '@/calls/runCall'
import { kindOf } from '@/composer/attachments'
import { FileTile } from '@/composer/FileTile'
import { ContactPickerSheet, type Recipient } from '@/conversations'
import { openConversation, shared, type Sendable } from './handleSystemEvent'
import { asSent, sendShare, type Unanswered } from './sendShare'

/** Sends what another app has shared to one contact, and opens their conversation. */
export function ShareToContact({ share }: { share: Sendable }) {
  const [isSending, setSending] = useState(false)
  const isUnderWay = useRef(false)
  const unanswered = useRef<Unanswered>(new Map())

  const onSent = (data: Awaited<ReturnType<typeof sendShare>>) => {
    if (!data) return showProblem('There is no office to send from. Please choose one in the filter of your messages.')
    // The user has cancelled, or has shared something else meanwhile.
    if (shared.get() !== share) return
    shared.set(undefined)
    openConversation({ data, from: 'dialog' })
  }

  const onSubmit = (contact: Recipient) => {
    if (isUnderWay.current) return
    isUnderWay.current = true
    setSending(true)
    void sendShare(share, contact, unanswered.current)
      .then(onSent, fail)
      .finally(() => {
        isUnderWay.current = false
        setSending(false)
      })
  }

  return (
    <ContactPickerSheet
      submit={isSending ? strings.Sending : strings.Send}
      isBusy={isSending}
      onSubmit={onSubmit}
      onClose={() => shared.set(undefined)}
    >
      <Preview share={share} />
    </ContactPickerSheet>
  )
}

/** Shows what is about to be sent. */
function Preview({ share }: { share: Sendable }) {
  const name = 'file' in share ? asSent(share.file).name : ''
  return (
    <View style={styles.preview}>
      {'file' in share && <FileTile url={share.file.path} name={name} size={48} />}
      <ScrollView style={styles.text}>
        <Text as="preview">{'text' in share ? share.text : share.file.name || `Shared ${kindOf(name).kind}`}</Text>
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  preview: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    marginTop: space.m,
    marginHorizontal: space.l,
    padding: space.m,
    borderRadius: radius.m,
    backgroundColor: color.themeLightBlue2,
  },
  text: { flex: 1, maxHeight: 120 },
})
