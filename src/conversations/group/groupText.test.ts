import { firstText, isMessage, withSignatureToggled } from './groupText'

const signature = 'Nora (Harbor Lane).'

it.each([
  ['the signature alone', firstText(signature), [], false],
  ['blanks without it', ' \n', [], false],
  ['a word above it', `Hi${firstText(signature)}`, [], true],
  ['a file with it', firstText(signature), ['301'], true],
])('%s is a message or not', (_what, text, media, is) => {
  expect(isMessage({ text, media }, signature)).toBe(is)
})

it('takes the signature out letter for letter, and puts it back at the very end', () => {
  const unsigned = withSignatureToggled(`Nora Harbor Lane! ${signature} Bye`, signature)
  expect(unsigned).toBe('Nora Harbor Lane!  Bye')
  expect(withSignatureToggled(unsigned, signature)).toBe(`Nora Harbor Lane!  Bye${signature}`)
})
