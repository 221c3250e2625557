type Figure = number | string | null | undefined

const inThousands = (digits: string) => digits.replace(/\B(?=(\d{3})+$)/g, ',')

/** 12345.5 → "12,345.5" */
export const showCount = (count: Figure) =>
  String(Number((Number(count) || 0).toFixed(4))).replace(/^-?\d+/, inThousands)

/** 12.34 → "12.3%" */
export const showRate = (rate: Figure) => (Number(rate) ? `${Number(rate).toFixed(1)}%` : '0%')

/** 1234.5 → "$1,234.50", -3 → "-$3.00". A missing or invalid amount gives "$0.00". */
export function money(amount: Figure) {
  const cents = Math.round(Number((Math.abs(Number(amount) || 0) * 100).toFixed(4)))
  const dollars = inThousands(String(Math.floor(cents / 100)))
  return `${cents > 0 && Number(amount) < 0 ? '-' : ''}$${dollars}.${String(cents % 100).padStart(2, '0')}`
}
