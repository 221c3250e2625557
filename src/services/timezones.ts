import { get } from './send'

export type TimeZoneOption = { code: string; description?: string | null }

export const getSupportedTimezones = () =>
  get(
    'getSupportedTimezones',
    {},
    { data: (reply: { lookupList?: TimeZoneOption[] | null }) => reply.lookupList ?? [] },
  )
