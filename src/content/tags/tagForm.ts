import { splitIds } from '@/app/values'
import type { Media } from '@/composer/attachments'
import type { CustomerTag, SessionUser } from '@/services/records'
import type { TagSaveBody } from '@/services/tags'

export type TagForm = {
  tag: string
  signUpKeyword: string
  shortCodeKeyword: string
  colorCode: string
  /** The client that a new tag belongs to. Only support users with several clients choose one, otherwise it's ''. */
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
    // A confirmation can consist of an image only. Without this check, the next save would delete it.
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

/** Whether the tag's contacts are within the user's limit for group texts. Users without a limit can't send any. */
export const fitsGroupText = ({ totalContactCount }: CustomerTag, user: Pick<SessionUser, 'groupTextLimit'>) =>
  Number(user.groupTextLimit) > 0 && (totalContactCount ?? 0) <= Number(user.groupTextLimit)
