import { textFonts } from './fontFiles'

export type FontModule = (typeof textFonts)['Roboto-Regular']

const weights = { 400: textFonts['Roboto-Regular'], 700: textFonts['Roboto-Bold'] }

let rules: Promise<string> | undefined

/**
 * Builds the `@font-face` rules for a page in a web view. The page can't read the app's files, so the fonts are
 * embedded as `data:` addresses. Resolves to '' if the fonts can't be read: the page then uses another font.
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
