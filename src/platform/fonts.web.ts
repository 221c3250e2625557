import { iconFonts, textFonts } from './fontFiles'

let areKnown = false

/** Nothing waits for them: texts stand in the system's face meanwhile, and icons are fetched when one is shown. */
export async function loadFonts() {
  if (areKnown) return
  areKnown = true
  for (const [name, url] of Object.entries(iconFonts)) {
    document.fonts.add(new FontFace(name, `url("${url}")`, { display: 'block' }))
  }
  for (const [name, url] of Object.entries(textFonts)) {
    const face = new FontFace(name, `url("${url}")`, { display: 'swap' })
    document.fonts.add(face)
    face.load().catch(() => undefined)
  }
}
