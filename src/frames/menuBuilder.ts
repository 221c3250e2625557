/*
 * Holds fixed tables of menu items and narrows them to what one user gets. Profile rows depend on
 * a support flag, while management and billing rows are matched by name with the entries in the
 * user's `menuList`. The tables are built once, when the module loads, and are shared by all
 * calls, so titles that depend on the user are set on copies.
 */
import { openRoute } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { screen } from '@/app/theme'
import { splitIds } from '@/app/values'
import type { OptionItem } from '@/app/widgets/Options'
import { hasVoiceShortcuts } from '@/platform/voiceShortcuts'
import type { MenuEntry, SessionUser } from '@/services/records'

/** A menu item that opens a screen */
type MenuRow = Required<Pick<OptionItem, 'key' | 'icon' | 'title' | 'run'>> & {
  /** The name in the server's list of menu items that the user may see, in capitals */
  grantedAs?: string
}

const addToSiri: MenuRow = {
  key: 'ADD_SIRI',
  icon: 'microphone',
  title: strings.AddToSiri,
  run: () => openRoute('AddSiri'),
}

/**
 * These rows need no `grantedAs`, because they never pass through `granted`. `getProfileActions`
 * finds the client row by its key, so the two must stay in step.
 */
const profileRows: MenuRow[] = [
  {
    key: 'NOTIFICATION_SOUND',
    icon: 'music',
    title: strings.NotificationTone,
    run: () => openRoute('NotificationSound'),
  },
  ...(hasVoiceShortcuts ? [addToSiri] : []),
  {
    key: 'IMPORT_CONTACTS',
    icon: 'file-import',
    title: screen.noun === 'Device' ? strings.ImportContactsFromDevice : strings.ImportContactsFromPhone,
    run: () => openRoute('ImportContacts'),
  },
  {
    key: 'MANAGER_CELLPHONE',
    icon: 'mobile',
    title: strings.ManagerCellPhoneSettings,
    run: () => openRoute('CellSetting'),
  },
  {
    key: 'PROFILE',
    icon: 'user-alt',
    title: strings.Profile,
    run: () => openRoute('AddUser', { forLogin: true }),
  },
  { key: 'SELECT_CLIENT', icon: 'users', title: strings.SelectClient, run: () => openRoute('SelectClients') },
]

/**
 * `grantedAs` must be in capitals: `granted` converts only the server's names, so a lower-case
 * letter here would hide the row for everyone.
 */
const managementRows: MenuRow[] = [
  {
    key: '10DLC',
    icon: 'certificate',
    title: strings.Telecom10DLCCertification,
    run: () => openRoute('DLCStatus'),
    grantedAs: 'TELECOM (10DLC) CERTIFICATION',
  },
  { key: 'USERS', icon: 'users', title: strings.Users, run: () => openRoute('Users'), grantedAs: 'USERS' },
  { key: 'OFFICES', icon: 'building', title: strings.Offices, run: () => openRoute('Offices'), grantedAs: 'OFFICES' },
  {
    key: 'MEDIA',
    icon: 'images',
    title: strings.MediaLibrary,
    run: () => openRoute('MediaLibrary'),
    grantedAs: 'MEDIA LIBRARY',
  },
  {
    key: 'COMPANY_PROFILE',
    icon: 'briefcase',
    title: strings.CompanyProfile,
    run: () => openRoute('CompanyProfile'),
    grantedAs: 'COMPANY PROFILE',
  },
  {
    key: 'PAYMENT',
    icon: 'credit-card',
    title: strings.PaymentProfile,
    run: () => openRoute('PaymentInfo'),
    grantedAs: 'PAYMENT PROFILE',
  },
  {
    key: 'CUSTOM_FIELDS',
    icon: 'stream',
    title: strings.CustomFields,
    run: () => openRoute('CustomFields'),
    grantedAs: 'CUSTOM FIELDS',
  },
  {
    key: 'SHORTCODE_KEYWORDS',
    icon: 'hashtag',
    title: strings.ShortCodeKeywords,
    run: () => openRoute('ShortcodeKeywords'),
    grantedAs: 'SHORT CODE KEYWORDS',
  },
]

const billingRows: MenuRow[] = [
  {
    key: 'HISTORY',
    icon: 'file-invoice',
    title: strings.History,
    run: () => openRoute('BillingHistory'),
    grantedAs: 'HISTORY',
  },
  {
    key: 'CREDIT_USAGE',
    icon: 'coins',
    title: `${strings.Credit} ${strings.Usage}`,
    // Shares its route with the fund row below; only `type` tells the screen which usage was
    // chosen.
    run: () => openRoute('CreditUsage', { type: 'CREDIT_USAGE' }),
    grantedAs: 'CREDIT USAGE',
  },
  {
    key: 'FUND_USAGE',
    icon: 'wallet',
    title: `${strings.Fund} ${strings.Usage}`,
    run: () => openRoute('CreditUsage', { type: 'FUND_USAGE' }),
    grantedAs: 'FUND USAGE',
  },
]

/** The menu items that the server grants the user in `entries`. Upper and lower case make no difference. */
function granted(rows: MenuRow[], entries?: MenuEntry[] | null) {
  // Without entries the set is empty and no row is shown. An entry named "Media Library" becomes
  // "MEDIA LIBRARY" and matches that row.
  const names = new Set(entries?.map(({ name }) => name?.toUpperCase()))
  // Filtering the table keeps its order, whatever the order of the entries, and a duplicate entry
  // can't repeat a row.
  return rows.filter((row) => names.has(row.grantedAs ?? ''))
}

export function getProfileActions({ isSupport, selClient }: { isSupport: boolean; selClient: string }) {
  // An empty selection adds no suffix. If `splitIds` returns three ids, the suffix is " (3
  // Selected)".
  const count = selClient ? ` (${splitIds(selClient).length} Selected)` : ''
  // The spread copies the row. Changing the shared one would append another count at each call.
  return profileRows
    .filter((row) => isSupport || row.key !== 'SELECT_CLIENT')
    .map((row) => (row.key === 'SELECT_CLIENT' ? { ...row, title: `${row.title}${count}` } : row))
}

/** "Offices", or the account's own word for them, such as "Stores" */
export const officesTitle = (terminology: SessionUser['terminology']) => `${terminology?.office || 'Office'}s`

export const getManagementOptions = ({ menuList, terminology }: Partial<SessionUser>) =>
  granted(managementRows, menuList).map((row) =>
    row.key === 'OFFICES' ? { ...row, title: officesTitle(terminology) } : row,
  )

/**
 * Billing rights are nested: the names are looked up in the `subMenus` of the "BILLING" entry, so
 * "History" at the top level grants nothing here. Without a billing entry the result is empty.
 */
export const getBillingOptions = ({ menuList }: Partial<SessionUser>) =>
  granted(billingRows, menuList?.find(({ name }) => name?.toUpperCase() === 'BILLING')?.subMenus)
