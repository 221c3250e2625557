/**
 * Returns the typed amount, or undefined if it is below a dollar or has more than two decimals. Some keyboards offer a
 * comma in place of the decimal point.
 */
export function payable(typed: string) {
  const amount = typed.trim().replace(',', '.')
  return /^\d+(\.\d\d?)?$/.test(amount) && Number(amount) >= 1 ? amount : undefined
}
