import { settings } from '@/app/settings'

const HEAD = '<head runat="server">'

/** The server's page, made for a desk: its logo gets a whole address, and it is drawn smaller to fit. */
export const helpPage = (html: string, screenWidth: number) =>
  html
    .replaceAll(settings.helpLogoPath, (path) => settings.serverUrl + path)
    .replaceAll(HEAD, `${HEAD} <meta name="viewport" content="width=${screenWidth}, initial-scale=0.70">`)
