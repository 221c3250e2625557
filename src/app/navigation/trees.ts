import type { RouteName } from './routes'

/** Two panes side by side, on tablets: a list (master), and the screen that was opened from it (detail) */
export type Split = {
  master: RouteName[]
  /** The first route is `EmptyDialog`, which fills the pane while nothing is open. */
  detail: RouteName[]
  /** The part of the width that the master pane takes, from 0 to 1 */
  ratio: number
  /** The key of the text in the empty detail pane. Default: "Nothing Selected". */
  message?: 'NoConversationSelected'
}

export type TabName = 'Dashboard' | 'Messages' | 'Blast' | 'Contacts' | 'Appointment' | 'Campaign' | 'Data'

/** The content of a tab: a stack, which starts with the first route, or a split */
export type TabContent = RouteName[] | Split

/** The navigators of one kind of device, and which routes each of them has */
export type Tree = {
  /** Full-screen routes, which cover the tabs. The app starts with the first one. */
  root: RouteName[]
  tabs: Record<TabName, TabContent>
  /** The routes of `root` that are shown as a split */
  splits: { [Route in RouteName]?: Split }
  hidesTabBarForKeyboard?: boolean
}

const conversationRoutes: RouteName[] = [
  'Chat',
  'UserInfo',
  'GroupInfo',
  'UserEdit',
  'NewChat',
  'Attachment',
  'SendGroupText',
]
const contactLists: RouteName[] = [
  'Contacts',
  'DNTContacts',
  'WrongContacts',
  'BlockedContacts',
  'CustomerTags',
  'RestrictedContacts',
]
const blastLists: RouteName[] = ['BlastDashboard', 'RecurringBlast', 'DripCampaign']
const blastRoutes: RouteName[] = [
  'NewBlast',
  'PreviewBlast',
  'BlastDetail',
  'NewDripCampaign',
  'PreviewDripCampaign',
  'DripDetail',
  'NewRecurringBlast',
  'PreviewRecurringBlast',
  'RecurringDetail',
]

export const phoneTree: Tree = {
  root: [
    'Splash',
    'Login',
    'Signup',
    'Signup2',
    'Signup3',
    'Signup4',
    'MessagesTab',
    'Messages',
    'ChangePassword',
    'ForgotPassword',
    'Chat',
    'UserInfo',
    'GroupInfo',
    'Attachment',
    'NewChat',
    'Filter',
    'UserEdit',
    'PaymentInfo',
    ...blastRoutes,
    'CannedMessage',
    'AddCannedMessage',
    'DLCStatus',
    'DataHelp',
    'DataTable',
    'DataEdit',
    'AddWrongContacts',
    'AddBlockContacts',
    'AddRestrictContacts',
    'AddDNTContacts',
    'AddTag',
    'ContactDetail',
    'ImportContacts',
    'SelectClients',
    'CellSetting',
    'AddSiri',
    'NotificationSound',
    'Users',
    'AddUser',
    'Offices',
    'AddOffice',
    'NewAppointment',
    'NewUnavailable',
    'AddService',
    'AddCategory',
    'AddProvider',
    'AddSecretory',
    'AddLinks',
    'ApptGeneral',
    'ApptBusinessLogic',
    'ApptAppearance',
    'ApptEmailTemplates',
    'MediaLibrary',
    'AddMedia',
    'CompanyProfile',
    'CustomFields',
    'AddCustomField',
    'ShortcodeKeywords',
    'AddShortcode',
    'SendGroupText',
    'CampaignPreview',
    'BillingHistory',
    'CreditUsage',
  ],
  tabs: {
    Dashboard: ['Dashboard'],
    Messages: ['Messages'],
    Blast: blastLists,
    Contacts: contactLists,
    Campaign: ['Campaign'],
    Data: ['Data'],
    Appointment: ['Appointment', 'Services', 'ApptUsers', 'ApptLinks'],
  },
  splits: {},
}

const split = (master: RouteName, editor: RouteName): Split => ({
  master: [master],
  detail: ['EmptyDialog', editor],
  ratio: 0.32,
})

export const tabletTree: Tree = {
  hidesTabBarForKeyboard: true,
  root: [
    'Splash',
    'Login',
    'MessagesTab',
    'Messages',
    'ChangePassword',
    'ForgotPassword',
    'PaymentInfo',
    'NewBlast',
    'PreviewBlast',
    'BlastDetail',
    'CannedMessage',
    'AddCannedMessage',
    'DLCStatus',
    'Users',
    'Offices',
    'MediaLibrary',
    'CustomFields',
    'ShortcodeKeywords',
    'CompanyProfile',
    'BillingHistory',
    'CreditUsage',
    'CampaignPreview',
    'AddUser',
    'ImportContacts',
    'SelectClients',
    'CellSetting',
    'AddSiri',
    'NotificationSound',
  ],
  tabs: {
    Messages: {
      master: ['Messages', 'Filter'],
      detail: ['EmptyDialog', ...conversationRoutes],
      ratio: 0.3,
      message: 'NoConversationSelected',
    },
    Dashboard: ['Dashboard'],
    Blast: { master: blastLists, detail: ['EmptyDialog', ...blastRoutes], ratio: 0.32 },
    Contacts: {
      master: contactLists,
      detail: [
        'EmptyDialog',
        ...conversationRoutes,
        'AddWrongContacts',
        'AddBlockContacts',
        'AddRestrictContacts',
        'AddDNTContacts',
        'AddTag',
        'ContactDetail',
      ],
      ratio: 0.32,
    },
    Campaign: ['Campaign'],
    Data: ['Data', 'DataHelp', 'DataEdit', 'DataTable'],
    Appointment: [
      'Appointment',
      'Services',
      'NewAppointment',
      'NewUnavailable',
      'AddService',
      'AddCategory',
      'ApptUsers',
      'AddProvider',
      'AddSecretory',
      'ApptLinks',
      'AddLinks',
      'ApptGeneral',
      'ApptBusinessLogic',
      'ApptAppearance',
      'ApptEmailTemplates',
    ],
  },
  splits: {
    Users: split('Users', 'AddUser'),
    Offices: split('Offices', 'AddOffice'),
    MediaLibrary: split('MediaLibrary', 'AddMedia'),
    CustomFields: split('CustomFields', 'AddCustomField'),
    ShortcodeKeywords: split('ShortcodeKeywords', 'AddShortcode'),
  },
}

/** The routes of a tab that `openRoute` can push: all of a stack, or those of a detail pane */
export const routesOf = (branch: TabContent) => (Array.isArray(branch) ? branch : branch.detail)
