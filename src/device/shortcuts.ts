import type { TabName } from '@/app/navigation/trees'
import type { QuickActionItem } from '@/platform/quickActions'
import type { SiriShortcut } from '@/platform/voiceShortcuts'

/** Where a shortcut leads, and the tab without which it leads nowhere. */
export type Destination = {
  route: 'NewChat' | 'Messages' | 'Appointment' | 'BlastDashboard' | 'NewBlast' | 'Campaign'
  tab?: TabName
}

/** The menu of the app's icon */
export const quickActions: (QuickActionItem & { to: Destination })[] = [
  { type: 'quillory.compose', title: 'New Message', iconName: 'ic_edit', to: { route: 'NewChat' } },
  {
    type: 'quillory.unread',
    title: 'Unread Messages',
    iconName: 'ic_message',
    to: { route: 'Messages', tab: 'Messages' },
  },
  {
    type: 'quillory.calendar',
    title: 'Calendar',
    iconName: 'ic_calendar',
    to: { route: 'Appointment', tab: 'Appointment' },
  },
]

function spoken(name: string, phrase: string, keywords: string[], title = phrase): SiriShortcut {
  const activityType = `com.app.quillory.${name}`
  return { activityType, persistentIdentifier: activityType, title, suggestedInvocationPhrase: phrase, keywords }
}

/** `app.json` names their types, too. */
export const voiceShortcuts: { shortcut: SiriShortcut; to: Destination }[] = [
  {
    shortcut: spoken('GoDialog', 'Get Dialog list on Quillory App', ['dialog', 'screen']),
    to: { route: 'Messages', tab: 'Messages' },
  },
  {
    shortcut: spoken('NewMessage', 'New Message on Quillory App', ['dialog', 'screen'], 'New Mesage on Quillory App'),
    to: { route: 'NewChat' },
  },
  {
    shortcut: spoken('GoTextBlast', 'Get TextBlast list on Quillory App', ['textblast', 'blast']),
    to: { route: 'BlastDashboard', tab: 'Blast' },
  },
  {
    shortcut: spoken('NewTextBlast', 'New TextBlast on Quillory App', ['new', 'compose']),
    to: { route: 'NewBlast', tab: 'Blast' },
  },
  {
    shortcut: spoken('GoCampaign', 'Get Campaign list on Quillory App', ['campaign']),
    to: { route: 'Campaign', tab: 'Campaign' },
  },
]

export const getShortcutList = () => voiceShortcuts.map(({ shortcut }) => shortcut)
