import { firstText, isMessage, withSignatureToggled } from './groupText'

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
