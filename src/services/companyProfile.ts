import type { Flag, Sparse } from './records'
import { get, post } from './send'

export type CompanyDetail = Sparse<{
  clientName: string
  companyName: string
  clientEmail: string
  sendWeeklyReport: Flag
  sendWeeklyReportTo: string
}>

/** The reply itself is the record. Without any name or email it is a failure, not an empty profile. */
export const getCompanyDetails = () =>
  get<CompanyDetail>(
    'getCompanyProfile',
    {},
    {
      succeeded: ({ status, clientName, companyName, clientEmail }) =>
        status === 'success' && Boolean(clientName || companyName || clientEmail),
    },
  )

export const updateCompanyDetails = (body: Record<keyof CompanyDetail, string>) =>
  post('updateCompanyProfile', {}, { body, tokenIn: 'body' })
