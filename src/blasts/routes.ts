import type { Loaders } from '@/app/navigation/routes'
import type { ForWhat } from '@/blast_editors/modes'
import type { DripCampaignRequest, RecurringBlastRequest, TextBlastRequest } from '@/blast_editors/requests'
import type { BlastPreview, DripPreview } from '@/services/blastRecords'
import type { Blast } from './readBlast'

export type BlastDetailParams = { data: Blast }

export type BlastPreviewParams<Preview, Request> = {
  /** "EDIT" updates a blast; every other value creates one. */
  forWhat: ForWhat
  data: Preview
  /** The ids of the message's files */
  images?: string[]
  /** Shown above the preview */
  warning?: string
  /** The request that the server has previewed. Submitting the preview sends the same fields. */
  previewParams: Request
}

declare module '@/app/navigation/routes' {
  interface Routes {
    BlastDashboard: undefined
    RecurringBlast: undefined
    DripCampaign: undefined
    BlastDetail: BlastDetailParams
    RecurringDetail: BlastDetailParams
    DripDetail: BlastDetailParams
    PreviewBlast: BlastPreviewParams<BlastPreview, TextBlastRequest>
    PreviewRecurringBlast: BlastPreviewParams<BlastPreview, RecurringBlastRequest>
    PreviewDripCampaign: BlastPreviewParams<DripPreview, DripCampaignRequest>
  }
}

const dashboards = () => import('./dashboard/Dashboard')
const details = () => import('./detail/Detail')
const previews = () => import('./preview/previews')

export const blastScreens = {
  BlastDashboard: async () => (await dashboards()).BlastDashboard,
  RecurringBlast: async () => (await dashboards()).RecurringBlast,
  DripCampaign: async () => (await dashboards()).DripCampaign,
  BlastDetail: async () => (await details()).Detail,
  RecurringDetail: async () => (await details()).Detail,
  DripDetail: async () => (await details()).Detail,
  PreviewBlast: async () => (await previews()).PreviewBlast,
  PreviewRecurringBlast: async () => (await previews()).PreviewRecurringBlast,
  PreviewDripCampaign: async () => (await previews()).PreviewDripCampaign,
} satisfies Loaders
