import { firstText, isMessage, withCanned, withSignatureToggled } from './groupText'

const signature = 'Nora (Harbor Lane).'

it.each([
  ['the signature alone', firstText(signature), [], false],
  ['only white space', ' \n', [], false],
  ['a word and the signature', `Hi${firstText(signature)}`, [], true],
  ['a file and the signature', firstText(signature), ['301'], true],
])('whether %s can be sent', (_what, text, media, is) => {
  expect(isMessage({ text, media }, signature)).toBe(is)
})

it('removes only the exact signature, and adds it again at the end', () => {
  const unsigned = withSignatureToggled(`Nora Harbor Lane! ${signature} Bye`, signature)
  expect(unsigned).toBe('Nora Harbor Lane!  Bye')
  expect(withSignatureToggled(unsigned, signature)).toBe(`Nora Harbor Lane!  Bye${signature}`)
})

it.each([
  ['at the beginning of an empty message', firstText(signature), `Bye.${firstText(signature)}`],
  ['after the text, wherever that was typed above the signature', `\n\nHi\n${signature}`, `\n\nHi Bye.\n${signature}`],
  ['after the text whose signature was removed', 'Hi\n\n\n', 'Hi Bye.\n\n\n'],
  ['on a new line if the user has begun one', 'Hi\n', 'Hi\nBye.'],
])('a canned message is inserted %s', (_what, text, filled) => {
  expect(withCanned({ text, media: [] }, { text: 'Bye.', media: [] }, signature).text).toBe(filled)
})
