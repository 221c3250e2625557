import { strings } from '@/app/strings'
import { deleteDripCampaign, getAllDripCampaigns } from '@/services/dripCampaigns'
import type { Id } from '@/services/records'
import { deleteRecurringTextBlast, getAllRecurringTextBlast } from '@/services/recurringBlasts'
import { deleteTextBlast, getAllBlastList } from '@/services/textBlasts'

export type Family = keyof typeof BLAST_FAMILIES

/** How the three families of blasts differ in their dashboards, detail screens and editors. */
export const BLAST_FAMILIES = {
  oneTime: {
    campaignId: '6',
    routes: { dashboard: 'BlastDashboard', detail: 'BlastDetail', editor: 'NewBlast' },
    title: strings.TextBlasts,
    tab: strings.TextBlasts,
    noun: strings.TextBlast,
    shortNoun: strings.TextBlast,
    icon: { material: 'bolt' },
    purpose: 'Text many customers at once, now or later.',
    templateTitle: strings.TextBlastTamplate,
    templateName: strings.TextBlastTemplateName,
    list: getAllBlastList,
    idField: 'blastId',
    remove: (textBlastId: Id, client?: { clientId?: Id }) => deleteTextBlast({ textBlastId, ...client }),
    deleted: { row: strings.TextBlastDeleteSuccessfully, detail: strings.TextBlastDeleteSuccessfully },
  },
  recurring: {
    campaignId: '11',
    routes: { dashboard: 'RecurringBlast', detail: 'RecurringDetail', editor: 'NewRecurringBlast' },
    title: strings.RecurringTextBlasts,
    tab: strings.TextBlasts,
    noun: 'Recurring Text Blast',
    shortNoun: 'Recurring Blast',
    icon: { material: 'refresh' },
    purpose: 'Send the same text every few days, weeks or months.',
    templateTitle: strings.RecurringTextBlastTamplate,
    templateName: strings.RecurringTextBlastTemplateName,
    list: getAllRecurringTextBlast,
    idField: 'recurringBlastId',
    remove: (recurringTextBlastId: Id) => deleteRecurringTextBlast({ recurringTextBlastId }),
    deleted: { row: strings.RecurringTextBlastDeleteSuccessfully, detail: strings.TextBlastDeleteSuccessfully },
  },
  drip: {
    campaignId: '15',
    routes: { dashboard: 'DripCampaign', detail: 'DripDetail', editor: 'NewDripCampaign' },
    title: strings.DripCampaigns,
    tab: strings.DripCampaigns,
    noun: 'Drip Campaign',
    shortNoun: 'Drip Campaign',
    icon: { material: 'opacity' },
    purpose: 'Send a series of texts, timed from a date or from a tag.',
    templateTitle: strings.DripCampaignTamplate,
    templateName: strings.DripCampaignTemplateName,
    list: getAllDripCampaigns,
    idField: 'dripCampaignId',
    remove: (dripCampaignId: Id) => deleteDripCampaign({ dripCampaignId }),
    deleted: { row: strings.TextBlastDeleteSuccessfully, detail: strings.DripCampaignDeleteSuccessfully },
  },
} as const
