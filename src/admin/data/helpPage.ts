import { settings } from '@/app/settings'

const HEAD = '<head runat="server">'

/**
 * The server's page, which is made for a desk. Its logo gets a whole address, and the page is drawn smaller to fit and
 * in the app's font.
 */
export const helpPage = (html: string, screenWidth: number, fontRules: string) =>
  html
    .replaceAll(settings.helpLogoPath, (path) => settings.serverUrl + path)
    .replaceAll(HEAD, `${HEAD} <meta name="viewport" content="width=${screenWidth}, initial-scale=0.70">`)
    .concat(`<style>${fontRules} body { font-family: Roboto, sans-serif }</style>`)
