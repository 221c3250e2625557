// Every screen, reached by its controls: nothing throws, no request is wrong, and axe-core finds nothing serious.
import type { Page } from '@playwright/test'
import { expect, expectAccessible, onTabletToo, press, sees, signIn, signInAsSupport, test } from './fixtures'

/** A control by its name, or something that has to be done first. */
type Step = string | RegExp | ((page: Page) => Promise<unknown>)

/** The steps from the first screen to another. The last one is a text that shows that it stands. */
type Way = [...steps: Step[], shows: string]

const manage = ['Profile', 'Management Options']
const blasts = (family: string) => ['My Campaigns', 'Text Blasts', family]
const contacts = (list: string) => ['Contacts', 'All Contacts', list]
const calendar = (...rows: string[]) => ['Appointments', 'Calendar', ...rows]
const ines = /^Ines Halvard,/

const ways = {
  conversations: {
    Filter: [/^Filters/, 'Advanced', 'Date range'],
    Chat: [ines, 'Just uploaded both W-2s.'],
    Attachment: [ines, 'Attachments', 'Attachments'],
    GroupInfo: [/^Payroll customers,/, 'Group Details', 'Group Details'],
    NewChat: ['New Message', 'New Message'],
    CannedMessage: [ines, 'Message Templates', 'Settings', 'Usage: 41'],
    AddCannedMessage: [ines, 'Message Templates', 'Settings', 'Add Template', 'Permission'],
  },
  contacts: {
    Contacts: ['Contacts', 'Alasdair Finch'],
    UserInfo: ['Contacts', /^Alasdair Finch/, 'Contact Information'],
    UserEdit: ['Contacts', 'New Contact', 'Filing status'],
    SendGroupText: ['Contacts', 'Select All', /Group Text/, 'Send Group Text'],
    CustomerTags: [...contacts('Customer Tags'), 'Created By: Kit Alder'],
    AddTag: [...contacts('Customer Tags'), 'New Tag', 'Tag Color'],
    ImportContacts: ['Profile', /^Import Contact/, 'Amara Lindgren'],
  },
  'number lists': {
    DNTContacts: [...contacts('Do Not Text'), '(555) 010-6120'],
    AddDNTContacts: [...contacts('Do Not Text'), 'Add Number', 'Phone Number'],
    ContactDetail: [...contacts('Do Not Text'), /010-6120/, 'Expires'],
    WrongContacts: [...contacts('Wrong Numbers'), 'Ezra Whitcombe'],
    AddWrongContacts: [...contacts('Wrong Numbers'), 'Add Number', 'Customer Name'],
    BlockedContacts: [...contacts('Blocked Numbers'), '(555) 010-8530'],
    AddBlockContacts: [...contacts('Blocked Numbers'), 'Add Number', 'Phone Number'],
    RestrictedContacts: [...contacts('Restricted Numbers'), '(555) 010-0911'],
    AddRestrictContacts: [...contacts('Restricted Numbers'), 'Add Number', 'Reason'],
  },
  blasts: {
    BlastDashboard: ['My Campaigns', 'Saturday hours'],
    BlastDetail: ['My Campaigns', /^Bring your documents/, 'When to resume sending?'],
    NewBlast: ['My Campaigns', 'New Text Blast', 'Send to'],
    PreviewBlast: ['My Campaigns', /^Bring your documents/, 'Edit', 'Next', 'Charges'],
    RecurringBlast: [...blasts('Recurring Text Blasts'), 'Hours for payroll'],
    RecurringDetail: [...blasts('Recurring Text Blasts'), /^Hours for payroll/, 'Details'],
    NewRecurringBlast: [...blasts('Recurring Text Blasts'), 'New Recurring Text Blast', 'Send to'],
    PreviewRecurringBlast: [...blasts('Recurring Text Blasts'), /^Hours for payroll/, 'Edit', 'Next', 'Charges'],
    DripCampaign: [...blasts('Drip Campaigns'), 'First weeks with us'],
    DripDetail: [...blasts('Drip Campaigns'), /^First weeks/, 'Message #2'],
    NewDripCampaign: [...blasts('Drip Campaigns'), 'New Drip Campaign', 'Drip Message'],
    PreviewDripCampaign: [...blasts('Drip Campaigns'), /^First weeks/, 'Edit', 'Next', 'Estimated Cost'],
  },
  appointments: {
    Appointment: ['Appointments', 'Provider: '],
    NewAppointment: ['Appointments', 'Add New', 'New Appointment', 'Customer Details'],
    NewUnavailable: ['Appointments', 'Add New', 'New Busy Time', 'Notes'],
    Services: [...calendar('Services'), 'Joint tax return'],
    AddService: [...calendar('Services'), /^Joint tax return/, 'Availabilities Type'],
    AddCategory: [...calendar('Services'), 'Categories', 'Add New', 'New Categories'],
  },
  'booking site': {
    ApptUsers: [...calendar('Users'), 'Alma Reyes'],
    AddProvider: [...calendar('Users'), /^Sam Idris/, 'Working Plan'],
    AddSecretory: [...calendar('Users'), 'Secretaries', /@quillory/, 'Receive Notifications'],
    ApptLinks: [...calendar('Links'), 'welcome (English)'],
    AddLinks: [...calendar('Links'), 'Add New', 'Identifier'],
    ApptGeneral: [...calendar('Settings', 'General'), 'Manage Appointment Statuses'],
    ApptBusinessLogic: [...calendar('Settings', 'Business Logic'), 'Add Break'],
    ApptAppearance: [...calendar('Settings', 'Appearance'), 'Primary Color'],
    ApptEmailTemplates: [...calendar('Settings', 'Email Templates'), 'Subject'],
  },
  'campaigns, dashboard and data': {
    Campaign: ['Campaigns', 'When To Start?'],
    CampaignPreview: ['Campaigns', 'Full Preview', 'Send Preview'],
    Dashboard: ['Dashboard', 'Daily Activity for'],
    Data: ['Data Files', 'Tax Returns'],
    DataHelp: ['Data Files', (page) => control(page, /^Tax Returns/).press('ArrowLeft'), 'Info', 'Info'],
    DataTable: ['Data Files', /^Tax Returns/, 'Filing Status'],
    DataEdit: ['Data Files', /^Tax Returns/, /^Ines Halvard/, 'Preparer'],
  },
  'profile and billing': {
    NotificationSound: ['Profile', 'Notification Tone', 'Notification Tone'],
    AddSiri: ['Profile', 'Add to Siri', 'Add to Siri'],
    CellSetting: ['Profile', 'Manager Cell Phone Settings', 'Old Town'],
    ChangePassword: ['Profile', 'Change Password', 'Submit'],
    AddUser: ['Profile', 'Profile', 'Signature'],
    DLCStatus: [...manage, /10DLC/, 'Complete'],
    PaymentInfo: [...manage, 'Payment Profile', 'Card Expiry Date'],
    BillingHistory: [...manage, 'Billing', 'History', 'Subscription, '],
    CreditUsage: [...manage, 'Billing', 'Fund Usage', 'Balance'],
  },
  management: {
    Users: [...manage, 'Users', 'Sam Idris'],
    Offices: [...manage, 'Offices', 'Old Town'],
    AddOffice: [...manage, 'Offices', /^Old Town/, 'Office Name'],
    MediaLibrary: [...manage, 'Media Library', 'Where to park'],
    AddMedia: [...manage, 'Media Library', 'Add Media', 'Select Media'],
    CompanyProfile: [...manage, 'Company Profile', 'Account Holder Name'],
    CustomFields: [...manage, 'Custom Fields', 'Filing status'],
    AddCustomField: [...manage, 'Custom Fields', 'Add Custom Field', 'Field Type'],
    ShortcodeKeywords: [...manage, 'Short Code Keywords', 'TAXTIME'],
    AddShortcode: [...manage, 'Short Code Keywords', 'New Keyword', 'Select Tag'],
  },
} satisfies Record<string, Record<string, Way>>

/** In the sheet, while one is open */
function control(page: Page, name: string | RegExp) {
  const within = page.locator('[role=dialog], body:not(:has([role=dialog]))').last()
  const [button, ...others] = (['button', 'link', 'tab'] as const).map((role) =>
    within.getByRole(role, { name, exact: true }),
  )
  return others.reduce((any, other) => any.or(other), button ?? within).first()
}

/** With SHOTS set to a folder, it leaves a picture of each screen there. */
async function walk(page: Page, tour: Record<string, Way>) {
  const wrong: string[] = []
  page.on('response', (reply) => void (reply.status() >= 400 && wrong.push(`${reply.status()} ${reply.url()}`)))
  await expect(page.getByRole('tab').first()).toBeVisible()

  for (const [screen, way] of Object.entries(tour)) {
    await test.step(screen, async () => {
      await page.goto('/')
      for (const step of way.slice(0, -1)) {
        if (typeof step === 'function') await step(page)
        else await leaving(page, () => control(page, step).click({ timeout: 15_000 }))
      }
      await sees(page, String(way.at(-1)))
      await expect(page.getByRole('progressbar', { name: /^Loading/ })).toHaveCount(0)
      await expectAccessible(page)
      await expect(page.getByText(/went wrong|couldn’t be loaded/)).toHaveCount(0)
      if (process.env.SHOTS)
        await page.screenshot({ path: `${process.env.SHOTS}/${test.info().project.name}-${screen}.png` })
    })
  }
  expect(wrong).toEqual([])
}

/** A sheet that was open is gone before the next step looks for its control. */
async function leaving(page: Page, act: () => Promise<void>) {
  const [sheet] = await page.getByRole('dialog').elementHandles()
  await act()
  await sheet?.waitForElementState('hidden')
}

test.describe.configure({ timeout: 240_000 })

for (const [area, tour] of Object.entries(ways)) {
  test(`an owner reaches every screen of ${area}`, onTabletToo, async ({ page }) => {
    await signIn(page, 'owner')
    await walk(page, tour)
  })
}

test('staff have three tabs and the media library, and all of it works', async ({ page }) => {
  await signIn(page, 'staff')
  await expect(page.getByRole('tab')).toHaveCount(3)
  await walk(page, {
    StaffContacts: ways.contacts.UserInfo,
    StaffAppointment: ways.appointments.NewAppointment,
    StaffMedia: ways.management.MediaLibrary,
    StaffProfile: ways['profile and billing'].AddUser,
  })
})

test('a partner may publish a campaign', async ({ page }) => {
  await signIn(page, 'partner')
  await walk(page, {
    PartnerCampaign: ['Campaigns', 'Publish As Default'],
    PartnerTags: ways.contacts.CustomerTags,
    PartnerTemplates: ways.conversations.CannedMessage,
    PartnerMedia: ways.management.MediaLibrary,
  })
})

test('support works for two clients in every tab and menu', onTabletToo, async ({ page }) => {
  await signInAsSupport(page)
  await press(page, 'Profile')
  await control(page, /^Select Clients/).click()
  await page.getByRole('checkbox', { name: /48377/ }).click()
  await expectAccessible(page)
  await press(page, 'Submit')
  await expect(page.getByPlaceholder('Search Clients...')).toHaveCount(0)

  const { conversations, contacts: people, appointments, management } = ways
  await walk(page, {
    SupportMenu: ['Profile', '(2 Selected)'],
    SupportChat: conversations.Chat,
    SupportNewChat: conversations.NewChat,
    SupportContacts: people.UserInfo,
    SupportNewContact: ['Contacts', 'New Contact', 'Juniper Street Dental'],
    SupportTags: people.CustomerTags,
    SupportNumbers: ways['number lists'].BlockedContacts,
    SupportBlast: ['My Campaigns', 'New Text Blast', 'Juniper Street Dental'],
    SupportCampaign: ['Campaigns', 'Juniper Street Dental'],
    SupportCalendar: appointments.Appointment,
    SupportSettings: ways['booking site'].ApptGeneral,
    SupportDashboard: ways['campaigns, dashboard and data'].Dashboard,
    SupportData: ways['campaigns, dashboard and data'].DataTable,
    SupportBilling: ways['profile and billing'].BillingHistory,
    SupportUsers: management.Users,
    SupportOffices: management.AddOffice,
    SupportMedia: management.MediaLibrary,
    SupportKeywords: management.AddShortcode,
    SupportCompany: management.CompanyProfile,
  })
})
