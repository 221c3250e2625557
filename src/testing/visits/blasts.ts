import dayjs from 'dayjs'
import { toForm } from '@/blast_editors/blastForm'
import { dripCampaignRequest, recurringBlastRequest, textBlastRequest } from '@/blast_editors/requests'
import type { Family } from '@/blasts/families'
import { loadBlasts } from '@/blasts/queries'
import { dataOf } from '@/calls/runCall'
import { getDripCampaignPreview } from '@/services/dripCampaigns'
import { getRecurringTextBlastPreview } from '@/services/recurringBlasts'
import type { ServiceResult } from '@/services/send'
import { previewTextBlast } from '@/services/textBlasts'
import type { Visits } from '.'

async function first(family: Family) {
  const [data] = await loadBlasts(family, 'BLAST')
  if (!data) throw new Error(`The sample has no ${family} blast`)
  return { forWhat: 'EDIT', data } as const
}

async function previewed<Request, Preview>(
  family: Family,
  build: (...from: Parameters<typeof textBlastRequest>) => Request,
  preview: (request: Request) => Promise<ServiceResult<Preview>>,
) {
  const params = await first(family)
  const form = toForm(family, params)
  const previewParams = build(form, {
    ...params,
    now: dayjs(),
    isSupport: false,
    hideContactLists: false,
    timeZones: [],
  })
  return { forWhat: params.forWhat, data: await dataOf(preview(previewParams)), images: form.mediaIds, previewParams }
}

export const blastVisits = {
  BlastDashboard: { shows: 'Saturday hours' },
  RecurringBlast: { shows: 'Hours for payroll' },
  DripCampaign: { shows: 'First weeks with us' },
  BlastDetail: { params: () => first('oneTime'), shows: '9:00 AM - 12:30 PM' },
  RecurringDetail: { params: () => first('recurring'), shows: '1 MONTHS' },
  DripDetail: { params: () => first('drip'), shows: 'Message #2 (AFTER 1 Weeks)' },
  NewBlast: { params: () => first('oneTime'), shows: 'Mill Street' },
  NewRecurringBlast: { params: () => first('recurring'), shows: 'Recurring Week Of Month' },
  NewDripCampaign: { params: () => first('drip'), shows: 'Drip Message 3' },
  PreviewBlast: { params: () => previewed('oneTime', textBlastRequest, previewTextBlast), shows: 'Extension filed' },
  PreviewRecurringBlast: {
    params: () => previewed('recurring', recurringBlastRequest, getRecurringTextBlastPreview),
    shows: 'Charges',
  },
  PreviewDripCampaign: {
    params: () => previewed('drip', dripCampaignRequest, getDripCampaignPreview),
    shows: 'Estimated Cost',
  },
} satisfies Visits
