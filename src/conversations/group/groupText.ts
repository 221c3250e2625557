import type { Media } from '@/composer/attachments'

/** Here the signature is part of the text, and stands below the room for the message. */
export const firstText = (signature: string) => (signature ? `\n\n\n${signature}` : '')

/** Takes the signature out wherever it stands, or puts it at the very end. */
export const withSignatureToggled = (text: string, signature: string) =>
  text.includes(signature) ? text.replaceAll(signature, '') : text + signature

/** The signature alone is no message. */
export const isMessage = ({ text, media }: { text: string; media: readonly Media[] }, signature: string) =>
  media.length > 0 || text.replaceAll(signature, '').trim() !== ''
