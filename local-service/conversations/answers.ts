import { pushMessage } from '../core/live'
import { nextId, type Client, type Customer } from '../core/state'

const secondsToAnswer = [3, 9] as const
const chanceOfAnswer = 0.7

/** Customers' answers (`say`) by the message that they answer (`to`). The first match counts. */
const answers = [
  { to: /thank|you're welcome|glad/i, say: ['🙂', 'Have a great day!', 'You too!'] },
  {
    to: /\b(call|phone|ring)\b.*\?/i,
    say: ['Any time after 4 works for me.', 'Sure, I have my phone with me.'],
  },
  {
    to: /\b(when|what time|meet|appointment|come by|stop by)\b/i,
    say: ['Tomorrow at 10?', 'Friday morning is best for me.'],
  },
  {
    to: /\b(send|upload|photo|copy|form|receipt|document|statement|w-?2|1099)/i,
    say: ['Will do tonight.', 'Ok, give me an hour, I have to find it first 😅'],
  },
  { to: /\?/, say: ['Yes, please.', 'Yes, that works.', 'Let me check and get back to you.'] },
  { to: /^/, say: ['Got it, thank you!', 'Perfect, thanks.', '👍', 'Sounds good.'] },
]

let isQuiet = process.env.QUILLORY_QUIET === '1'

/** Stops all automatic answers. From then on, customers text only through `/dev/incoming`. */
export const stopAnswering = () => {
  isQuiet = true
}

/** Lets the customer answer a message after some seconds, in most cases. */
export function answerLater(client: Client, customer: Customer, text: string) {
  if (isQuiet || Math.random() > chanceOfAnswer) return
  const [least, most] = secondsToAnswer
  const { say } = answers.find(({ to }) => to.test(text)) ?? { say: [] }
  const seconds = least + Math.random() * (most - least)
  setTimeout(() => !isQuiet && receive(client, customer, oneOf(say)), seconds * 1000)
}

const oneOf = (texts: string[]) => texts[Math.floor(Math.random() * texts.length)] ?? '👍'

/** Adds a message from a customer, and pushes it to the app. Returns undefined if the number is blocked. */
export function receive(client: Client, customer: Customer, text: string) {
  if (customer.lists.systemDNR) return undefined
  const officeId = customer.messages.at(-1)?.officeId ?? client.offices[0]?.id ?? 0
  const message = {
    id: nextId(),
    direction: 'INCM' as const,
    text,
    at: Date.now(),
    status: 'RCVD' as const,
    username: '',
    officeId,
    campaignId: 1,
    files: [],
  }
  customer.messages.push(message)
  customer.unread += 1
  pushMessage(client, customer, message)
  return message
}
