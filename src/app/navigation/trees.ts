import type { RouteName } from './routes'

/** A list and what is open from it, side by side. */
export type Split = {
  master: RouteName[]
  /** Starts with `EmptyDialog`. */
  detail: RouteName[]
  /** The master's share of the width. */
  ratio: number
  /** What an empty detail pane says, where it has words of its own. */
  message?: 'NoConversationSelected'
}

export type TabName = 'Dashboard' | 'Messages' | 'Blast' | 'Contacts' | 'Appointment' | 'Campaign' | 'Data'

/** What a tab holds: a stack that starts with its first route, or two panes. */
export type Branch = RouteName[] | Split

/** Where each route lives on one kind of device. */
export type Tree = {
  root: RouteName[]
  tabs: Record<TabName, Branch>
  /** Full-screen routes that are splits themselves. */
  splits: { [Route in RouteName]?: Split }
  /** The tab bar leaves its room to the panes while the keyboard is out. */
  tabBarGivesWay?: boolean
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
  tabBarGivesWay: true,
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
      master: ['Messages', 'Filter', 'ChangePassword'],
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

/** The names that a tab or a split can show outside its master pane. */
export const routesOf = (branch: Branch) => (Array.isArray(branch) ? branch : branch.detail)
