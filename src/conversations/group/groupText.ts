import type { Media } from '@/composer/attachments'

/** The initial text: empty lines for the message, and the signature below. In group texts it is part of the text. */
export const firstText = (signature: string) => (signature ? `\n\n\n${signature}` : '')

/** Removes the signature if the text contains it, and otherwise adds it at the end. */
export const withSignatureToggled = (text: string, signature: string) =>
  text.includes(signature) ? text.replaceAll(signature, '') : text + signature

/** Whether there is anything to send. The signature alone doesn't count. */
export const isMessage = ({ text, media }: { text: string; media: readonly Media[] }, signature: string) =>
  media.length > 0 || text.replaceAll(signature, '').trim() !== ''
