import { textFonts } from './fontFiles'

export type FontModule = (typeof textFonts)['Roboto-Regular']

const weights = { 400: textFonts['Roboto-Regular'], 700: textFonts['Roboto-Bold'] }

let rules: Promise<string> | undefined

/**
 * A page in a web view reaches no file of the app, so each font travels as a `data:` address. Resolves to '' when they
 * can't be read: the page is then shown in another font.
 */
export function fontRules(addressOf: (font: FontModule) => Promise<string>) {
  rules ??= Promise.all(
    Object.entries(weights).map(
      async ([weight, font]) =>
        `@font-face { font-family: Roboto; font-weight: ${weight}; src: url("${await addressOf(font)}") }`,
    ),
  ).then(
    (all) => all.join('\n'),
    () => '',
  )
  return rules
}
