import type { Flag, Sparse } from './records'
import { get, post } from './send'

export type CompanyDetail = Sparse<{
  clientName: string
  companyName: string
  clientEmail: string
  sendWeeklyReport: Flag
  sendWeeklyReportTo: string
}>

export const getCompanyDetails = () => get<CompanyDetail>('getCompanyProfile')

export const updateCompanyDetails = (body: Record<keyof CompanyDetail, string>) =>
  post('updateCompanyProfile', {}, { body, tokenIn: 'body' })
