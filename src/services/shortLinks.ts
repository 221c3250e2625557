import type { Sparse } from './records'
import { get, post } from './send'

export const getShortenURL = (fields: { originalUrl: string }) =>
  post('shortenUrl', fields, {
    tokenIn: 'header',
    data: ({ data }: Sparse<{ data: Sparse<{ shortUrl: string }> }>) => data?.shortUrl,
  })

export const getExpandURL = (fields: { shortcode: string }) =>
  get('expandShorten', fields, {
    tokenIn: 'header',
    data: ({ data }: Sparse<{ data: Sparse<{ originalUrl: string }> }>) => data?.originalUrl,
  })
