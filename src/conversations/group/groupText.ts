import { insertCanned } from '@/composer/canned'
import type { Content } from '@/composer/writing'

export type GroupText = Pick<Content, 'text' | 'media' | 'inserted'>

/** The initial text: empty lines for the message, and the signature below. In group texts it is part of the text. */
export const firstText = (signature: string) => (signature ? `\n\n\n${signature}` : '')

/** Removes the signature if the text contains it, and otherwise adds it at the end. */
export const withSignatureToggled = (text: string, signature: string) =>
  text.includes(signature) ? text.replaceAll(signature, '') : text + signature

/** Inserts a canned message after what the user has written, but above the signature. */
export function withCanned(message: GroupText, canned: Pick<Content, 'text' | 'media'>, signature: string): GroupText {
  const { text } = message
  const isSigned = signature !== '' && text.endsWith(signature)
  // The empty lines of `firstText` are still there if the user has removed the signature.
  const written = isSigned ? text.slice(0, -signature.length).replace(/\n{1,3}$/, '') : text.replace(/\n{3}$/, '')
  const next = insertCanned({ ...message, text: written }, canned)
  return { ...next, text: next.text + text.slice(written.length) }
}

/** Whether there is anything to send. The signature alone doesn't count. */
export const isMessage = ({ text, media }: GroupText, signature: string) =>
  media.length > 0 || text.replaceAll(signature, '').trim() !== ''
