import validator from 'card-validator'
import { CARD_TYPES, handleCardNumber } from './cardForm'

const FEWEST_DIGITS = 13

/**
 * The most digits that the form's field can hold. If more were tried, a misread number together with the month after it
 * would pass the check digit one time in ten.
 */
const MOST_DIGITS = 16

/** Words on a card that aren't part of its holder's name */
const cardWords =
  /\b(visa|master ?card|american express|amex|discover|diners|jcb|union ?pay|bank|credit|debit|card|cardholder|member|since|valid|thru|from|good|expires?|exp|month|year|business|corporate|platinum|signature|rewards|cash ?back|preferred|world|elite|customer|service)\b/i

/** Finds the card form's values in the text of a photo. Returns undefined if no number has a valid check digit. */
export function readCard(texts: readonly string[]) {
  const lines = texts.flatMap((text) => text.split('\n')).map((line) => line.trim())
  const number = numberIn(lines)
  if (!number) return undefined
  return {
    cardNumber: handleCardNumber(number.digits),
    cardType: CARD_TYPES[number.type] ?? '',
    cardExpiryDate: expiryIn(lines),
    // The holder's name is usually below the number, the bank's above it.
    nameOnCard: lines.slice(number.line + 1).find(isName) ?? lines.slice(0, number.line).findLast(isName) ?? '',
    cardCode: '',
  }
}

function numberIn(lines: string[]) {
  for (const [line, text] of lines.entries()) {
    if (!/\d/.test(text)) continue
    // The text recognition may return each group of digits as a separate line.
    const below = lines.slice(line + 1)
    const end = below.findIndex((next) => !/^[\d ]+$/.test(next))
    const whole = [text, ...(end < 0 ? below : below.slice(0, end))].join(' ')
    const isContinuation = /^[\d ]+$/.test(text) && /^\d{4}$/.test(lines[line - 1] ?? '') && text.length < FEWEST_DIGITS

    for (const run of isContinuation ? [] : (whole.match(/\d+(?:[ -]+\d+)*/g) ?? [])) {
      let digits = ''
      for (const group of run.split(/[ -]+/)) {
        digits += group
        if (digits.length > MOST_DIGITS) break
        const { isValid, card } = validator.number(digits, { luhnValidateUnionPay: true })
        if (isValid && card && digits.length >= FEWEST_DIGITS) return { digits, type: card.type, line }
      }
    }
  }
}

/** Of two dates, the later one is the expiry date. The earlier one says when the card becomes valid. */
function expiryIn(lines: string[]) {
  const dates = [...lines.join('\n').matchAll(/(?<![\d/])(0[1-9]|1[0-2]) ?\/ ?(?:20)?(\d\d)(?![\d/])/g)]
    .map(([, month = '', year = '']) => ({ text: `${month}/${year}`, order: Number(year + month) }))
    // Drops years from 70 on, as in "Member since 08/97": they belong to the last century.
    .filter(({ order }) => order < 7000)
  return dates.sort((one, other) => other.order - one.order)[0]?.text ?? ''
}

const isName = (line: string) =>
  /^[A-Za-zÀ-ÿ][A-Za-zÀ-ÿ.'’-]*( [A-Za-zÀ-ÿ.'’-]+){1,3}$/.test(line) && !cardWords.test(line)
