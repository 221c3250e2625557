import { iconFonts, textFonts } from './fontFiles'

let areAdded = false

/** Doesn't wait for the fonts: text uses a system font meanwhile, and icon fonts are fetched when first needed. */
export async function loadFonts() {
  if (areAdded) return
  areAdded = true
  for (const [name, url] of Object.entries(iconFonts)) {
    document.fonts.add(new FontFace(name, `url("${url}")`, { display: 'block' }))
  }
  for (const [name, url] of Object.entries(textFonts)) {
    const face = new FontFace(name, `url("${url}")`, { display: 'swap' })
    document.fonts.add(face)
    face.load().catch(() => undefined)
  }
}
