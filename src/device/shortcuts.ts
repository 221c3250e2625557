import type { TabName } from '@/app/navigation/trees'
import type { QuickActionItem } from '@/platform/quickActions'
import type { SiriShortcut } from '@/platform/voiceShortcuts'

/** The screen that a shortcut opens. With `tab`, the shortcut only works for users who have that tab. */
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

function siri(name: string, phrase: string, keywords: string[], title = phrase): SiriShortcut {
  const activityType = `com.app.quillory.${name}`
  return { activityType, persistentIdentifier: activityType, title, suggestedInvocationPhrase: phrase, keywords }
}

/** `NSUserActivityTypes` in `app.json` has to list the same activity types. */
export const voiceShortcuts: { shortcut: SiriShortcut; to: Destination }[] = [
  {
    shortcut: siri('GoDialog', 'Get Dialog list on Quillory App', ['dialog', 'screen']),
    to: { route: 'Messages', tab: 'Messages' },
  },
  {
    shortcut: siri('NewMessage', 'New Message on Quillory App', ['dialog', 'screen'], 'New Mesage on Quillory App'),
    to: { route: 'NewChat' },
  },
  {
    shortcut: siri('GoTextBlast', 'Get TextBlast list on Quillory App', ['textblast', 'blast']),
    to: { route: 'BlastDashboard', tab: 'Blast' },
  },
  {
    shortcut: siri('NewTextBlast', 'New TextBlast on Quillory App', ['new', 'compose']),
    to: { route: 'NewBlast', tab: 'Blast' },
  },
  {
    shortcut: siri('GoCampaign', 'Get Campaign list on Quillory App', ['campaign']),
    to: { route: 'Campaign', tab: 'Campaign' },
  },
]

export const getShortcutList = () => voiceShortcuts.map(({ shortcut }) => shortcut)
