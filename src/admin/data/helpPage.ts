import { settings } from '@/app/settings'

const HEAD = '<head runat="server">'

/**
 * Adapts the server's help page, which is made for desktops: completes the address of its logo, scales the page down to
 * fit, and uses the app's font.
 */
export const helpPage = (html: string, screenWidth: number, fontRules: string) =>
  html
    .replaceAll(settings.helpLogoPath, (path) => settings.serverUrl + path)
    .replaceAll(HEAD, `${HEAD} <meta name="viewport" content="width=${screenWidth}, initial-scale=0.70">`)
    .concat(`<style>${fontRules} body { font-family: Roboto, sans-serif }</style>`)
