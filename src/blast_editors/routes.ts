import type { Loaders } from '@/app/navigation/routes'
import type { BlastEditorParams } from './modes'

declare module '@/app/navigation/routes' {
  interface Routes {
    NewBlast: BlastEditorParams | undefined
    NewRecurringBlast: BlastEditorParams | undefined
    NewDripCampaign: BlastEditorParams | undefined
  }
}

export const blastEditorScreens = {
  NewBlast: async () => (await import('./NewBlast')).NewBlast,
  NewRecurringBlast: async () => (await import('./NewRecurringBlast')).NewRecurringBlast,
  NewDripCampaign: async () => (await import('./NewDripCampaign')).NewDripCampaign,
} satisfies Loaders
