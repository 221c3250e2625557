/** Digits with at most two decimals, and a dollar at least. Keyboards of some regions have a comma for the point. */
export function payable(typed: string) {
  const amount = typed.trim().replace(',', '.')
  return /^\d+(\.\d\d?)?$/.test(amount) && Number(amount) >= 1 ? amount : undefined
}
