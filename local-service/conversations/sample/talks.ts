import { customerOf, nextId, type Client, type Message, type NumberLists } from '../../core/state'
import { dayMs, minuteMs, onWorkday } from '../../core/time'
import { threads, type Thread } from './threads'

/** A sample conversation. `addTalk` turns it into a customer with messages. */
export interface Talk {
  name: string
  /** How the business addresses the customer, if it isn't by the first word of the name */
  called?: string
  /** The last four digits of the number "(555) 010-…" */
  phone: string
  /** The last four digits of the members' numbers, if this is a group */
  members?: string[]
  /** The default is the client's first office. */
  office?: string
  tags?: string[]
  lists?: (keyof NumberLists)[]
  /** How many of the newest messages are unread */
  unread?: number
  /** The topics that the customer and the business texted about in earlier months */
  before?: (keyof typeof threads)[]
  /** The newest messages, one on each line. harborLane.ts describes the format. */
  talk: string
}

const monthNames = new Intl.DateTimeFormat('en-US', { month: 'long' })
const dayNames = new Intl.DateTimeFormat('en-US', { weekday: 'long' })
const sums = new Intl.NumberFormat('en-US')

const incoming = { direction: 'INCM', status: 'RCVD', campaignId: 1, username: '' } as const
const outgoing = { direction: 'OUTG', status: 'DLVD', campaignId: 1 } as const
const speakers = {
  '<': incoming,
  '>': { ...outgoing, username: 'the owner' },
  'S>': { ...outgoing, username: 'Sam Idris' },
  'M>': { ...outgoing, username: 'the owner', direction: 'INCMMGR' },
  'R>': { ...outgoing, username: 'Campaign', campaignId: 2 },
  'L>': { ...outgoing, username: 'the owner', status: 'PEND' },
} as const

/** Adds a conversation to a client. `fillWithSample` sets the messages' ids later, in the order of time. */
export function addTalk(client: Client, talk: Talk) {
  const office = client.offices.find(({ name }) => name === talk.office) ?? client.offices[0]
  const texts = [...textsOf(talk.talk), ...earlierTexts(talk)].sort((a, b) => a.at - b.at)
  const customer = customerOf(client, talk.members ? `grp${talk.phone}` : `555010${talk.phone}`)
  customer.members = talk.members?.map((digits) => `(555) 010-${digits}`)
  customer.name = talk.name
  customer.tags = client.tags.filter(({ name }) => talk.tags?.includes(name))
  for (const list of talk.lists ?? []) customer.lists[list] = nextId()
  customer.messages = texts.map(({ username, ...text }) => ({
    ...text,
    id: 0,
    username: username === 'the owner' ? client.owner : username,
    officeId: office?.id ?? 0,
  }))
  customer.unread = talk.unread ?? 0
}

/**
 * Reads lines like "4m < Hello" and "3d 17:12 > Hi! [picture.jpg]". The days count back from today, or forward from the
 * start of the talk if `begunDaysAgo` is given.
 */
function textsOf(talk: string, begunDaysAgo?: number): Omit<Message, 'id' | 'officeId'>[] {
  return talk.split('\n').flatMap((line) => {
    const form = /^ *(\d+)([mhd])(?: (\d+):(\d+))? ([SMRL]?>|<) (.*?) ?(?:\[([\w.-]+)\])?$/
    const [, count, unit, hour, minute, speaker, text = '', file] = form.exec(line) ?? []
    if (!speaker) return []
    const daysAgo = speaker === 'L>' || begunDaysAgo !== undefined ? (begunDaysAgo ?? 0) - Number(count) : Number(count)
    const at =
      unit === 'd'
        ? new Date().setHours(Number(hour) - daysAgo * 24, Number(minute), 0, 0)
        : Date.now() - Number(count) * (unit === 'h' ? 60 : 1) * minuteMs
    const monthBefore = () => monthNames.format(new Date(at).setMonth(new Date(at).getMonth() - 1, 1))
    const nextWorkday = () => dayNames.format(onWorkday(at + dayMs))
    return [
      {
        ...speakers[speaker as keyof typeof speakers],
        text: text.replace('{month}', monthBefore).replace('{workday}', nextWorkday),
        at,
        files: file ? [`/files/${file}`] : [],
      },
    ]
  })
}

/** The messages of earlier months. Each thread begins on a working day on which no other one does. */
function earlierTexts({ name, called = name.split(' ')[0] ?? '', phone, before = [], talk }: Talk) {
  const seed = Number(phone)
  const newestDay = Math.max(...[...talk.matchAll(/(\d+)d /g)].map(([, days]) => Number(days)), 1)
  const taken = new Set<number>()
  const isWeekend = (day: number) => new Date(Date.now() - day * dayMs).getDay() % 6 === 0
  const freeDay = (day: number): number => (taken.has(day) || isWeekend(day) ? freeDay(day + 1) : day)

  return before.flatMap((threadName) => {
    const thread: Thread = threads[threadName]
    const { daysBefore, everyDays, times, variants, amounts: [least, most] = [0, 1] } = thread
    return Array.from({ length: times }, (_, time) => {
      const begun = freeDay(newestDay + daysBefore + (seed % 9) + time * everyDays)
      taken.add(begun)
      const amount = least + ((seed * 31 + time * 977) % (most - least))
      const words = (variants[(seed + time) % variants.length] ?? '')
        .replaceAll('{first}', called)
        .replaceAll('{amount}', `$${sums.format(amount)}`)
      return textsOf(words, begun)
    }).flat()
  })
}
