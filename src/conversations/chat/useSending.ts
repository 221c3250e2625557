import { useRef, useState } from 'react'
import { quietly, runCall } from '@/app/calls/runCall'
import { TenDlcWarningPrompt } from '@/app/calls/tenDlcWarning'
import { showProblem } from '@/app/toast'
import type { Composer } from '@/conversations/composer/useComposer'
import { getMessageDelvieryStatus, sendNewMessage } from '@/services/messages'
import type { ConversationId, ConversationMessage } from '@/services/records'
import { ofClient } from '@/services/send'

type Outgoing = { chat: ConversationId; officeId?: string | number; messageBody: string; isAgreed?: boolean }

/** The fields of one text to one customer. */
export const OutgoingMessageRequest = ({ chat, officeId, messageBody, isAgreed = false }: Outgoing) => ({
  ...(officeId && { officeId }),
  customerNumber: chat.customerPhoneNumber,
  messageBody,
  textId: '',
  cannedMsgId: '',
  mediaFileIds: '',
  tenDlcVerification: !isAgreed,
  ...ofClient(chat),
})

/** The carriers' answer takes a moment; it is asked for once. */
const DELIVERY_CHECK_MS = 3000

function followDelivery({ messageId, messageStatusText }: ConversationMessage) {
  if (!['Queued', 'Sent'].includes(messageStatusText ?? '')) return
  const check = () => void runCall(getMessageDelvieryStatus({ messageId }), undefined, quietly)
  setTimeout(check, DELIVERY_CHECK_MS)
}

/** Sends what the composer holds. Until the server has taken it, the composer keeps it. */
export function useSending(chat: ConversationId, officeId: string | number | undefined, composer: Composer) {
  const [isSending, setSending] = useState(false)
  // Two taps can come before the button has changed.
  const isUnderWay = useRef(false)

  const send = async (isAgreed = false) => {
    if (isUnderWay.current || !composer.text.trim()) return
    isUnderWay.current = true
    setSending(true)
    const { text, body } = composer
    await runCall(
      sendNewMessage(chat, OutgoingMessageRequest({ chat, officeId, messageBody: body, isAgreed })),
      ({ customerConversation }) => {
        composer.sent(text)
        if (customerConversation) followDelivery(customerConversation)
      },
      {
        covers: false,
        position: 'CENTER',
        onRefused: ({ data, message }) =>
          data.status === 'warning'
            ? TenDlcWarningPrompt(message, () => void send(true))
            : showProblem(message, { position: 'CENTER' }),
      },
    )
    isUnderWay.current = false
    setSending(false)
  }

  return { isSending, send }
}
