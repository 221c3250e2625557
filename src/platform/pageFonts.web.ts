import { fontRules, type FontModule } from './fontRules'

async function addressOf(font: FontModule) {
  const file = await (await fetch(font)).blob()
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}

/** The CSS rules that load the app's font into a page in a frame. */
export const pageFonts = () => fontRules(addressOf)
