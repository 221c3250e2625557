import { confirm } from '@/app/ask'
import { openRoute } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { getPaymentProfileExpiry, type CardExpiry } from '@/services/cardExpiry'

export function expiryNotice(cardExpiry: CardExpiry) {
  if (cardExpiry === 'true') return strings.CardExpiredAvoid
  if (Number.parseInt(String(cardExpiry)) > 0)
    return `${strings.YourPaymentCardWillExpire} ${cardExpiry} ${strings.DaysSmall}. ${strings.PleaseUpdateYourCard}`
}

/** Warns the user if the payment card has expired or soon will. A failed request shows nothing: nobody waits for it. */
export async function getPaymentCardExpiryStatus() {
  const result = await getPaymentProfileExpiry().catch(() => undefined)
  const notice = result?.status && expiryNotice(result.data)
  if (!notice) return
  confirm(
    notice,
    { title: strings.UpdateCard, run: () => openRoute('PaymentInfo') },
    { cancel: strings.SkipForNow, title: strings.YourCardExpired },
  )
}
