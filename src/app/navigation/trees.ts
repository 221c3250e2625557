/**
 * Where each route lives on phones and on tablets. Only names: a route appears once its screen stands in
 * `screens.ts`, a tab once one of its routes does.
 */

/** A list and what is open from it, side by side. */
export type Split = {
  master: string[]
  /** Starts with `EmptyDialog`. */
  detail: string[]
  /** The master's share of the width. */
  ratio: number
  /** What an empty detail pane says. */
  message?: 'NoConversationSelected'
}

export type Tree = {
  root: string[]
  tabs: Record<string, string[] | Split>
  /** Full-screen routes that are splits themselves. */
  splits: Record<string, Split>
}

const conversationRoutes = ['Chat', 'UserInfo', 'GroupInfo', 'UserEdit', 'NewChat', 'Attachment', 'SendGroupText']
const contactLists = [
  'Contacts',
  'DNTContacts',
  'WrongContacts',
  'BlockedContacts',
  'CustomerTags',
  'RestrictedContacts',
]
const blastLists = ['BlastDashboard', 'RecurringBlast', 'DripCampaign']
const blastRoutes = [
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

const split = (master: string, editor: string): Split => ({
  master: [master],
  detail: ['EmptyDialog', editor],
  ratio: 0.32,
})

export const tabletTree: Tree = {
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
export const routesOf = (branch: string[] | Split) => (Array.isArray(branch) ? branch : branch.detail)
