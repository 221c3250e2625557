/** 1234.5 → "$1,234.50", -3 → "-$3.00". What is missing or no number counts as nothing. */
export function money(amount: number | string | null | undefined) {
  const cents = Math.round(Number((Math.abs(Number(amount) || 0) * 100).toFixed(4)))
  const dollars = String(Math.floor(cents / 100)).replace(/\B(?=(\d{3})+$)/g, ',')
  return `${cents > 0 && Number(amount) < 0 ? '-' : ''}$${dollars}.${String(cents % 100).padStart(2, '0')}`
}
