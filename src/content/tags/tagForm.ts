import { splitIds } from '@/app/values'
import type { Media } from '@/composer/attachments'
import type { CustomerTag, SessionUser } from '@/services/records'
import type { TagSaveBody } from '@/services/tags'

export type TagForm = {
  tag: string
  signUpKeyword: string
  shortCodeKeyword: string
  colorCode: string
  /** Chosen by a support user who works for several clients */
  clientId: string
  sendsText: boolean
  confirmationText: string
  media: Media[]
  sendFrom: string
  hasConsent: boolean
}

export function toForm(tag?: CustomerTag): TagForm {
  const media = splitIds(tag?.confirmationMessageMediaId)
  return {
    tag: tag?.tagName ?? '',
    signUpKeyword: tag?.signUpKeyword ?? '',
    shortCodeKeyword: tag?.shortCodeKeyword ?? '',
    colorCode: tag?.colorCode || '#000000',
    clientId: '',
    // A picture alone is a confirmation too, which the next save must not take away.
    sendsText: Boolean(tag?.confirmationText) || media.length > 0,
    confirmationText: tag?.confirmationText ?? '',
    media,
    sendFrom: String(tag?.sendFrom || ''),
    hasConsent: false,
  }
}

export function toBody(form: TagForm, mediaFileId = ''): TagSaveBody {
  const { colorCode, sendFrom, confirmationText, shortCodeKeyword, signUpKeyword, tag } = form
  const confirmation = form.sendsText
    ? ({ sendConfirmationText: 1, sendFrom: sendFrom && Number(sendFrom), confirmationText, mediaFileId } as const)
    : ({ sendConfirmationText: 0 } as const)
  return { colorCode, ...confirmation, shortCodeKeyword, signUpKeyword, tag }
}

/** A group text may only go to so many; an account without a limit sends none. */
export const fitsGroupText = ({ totalContactCount }: CustomerTag, user: Pick<SessionUser, 'groupTextLimit'>) =>
  Number(user.groupTextLimit) > 0 && (totalContactCount ?? 0) <= Number(user.groupTextLimit)
