/*
 * Turns tables of paths into tours through the app. Each path lists the controls to press,
 * followed by a text that proves the arrival. `walk` starts every path from the first page,
 * presses the controls through `control` and `closingSheet`, and then runs the same checks on each
 * screen. The owner's tours cover the tables area by area, while the tours of staff, partners and
 * support reuse single paths through `to`.
 */
import type { Page } from '@playwright/test'
// Opens every screen by its controls. Checks for errors, failed requests and serious accessibility problems.
import type { RouteName } from '../src/app/navigation/routes'
import {
  addClient,
  expect,
  expectAccessible,
  expectSignedIn,
  expectNotShown,
  onTabletToo,
  expectText,
  signIn,
  signInAsSupport,
  test,
} from './fixtures'

/** The name of the control to press, or a function for other actions */
type Step = string | RegExp | ((page: Page) => Promise<unknown>)

/** The steps from the first screen to another one, and a text that shows that it is open */
type Way = [...steps: Step[], shows: string]

/**
 * This and the next functions hold the beginnings that several paths share. They contain only
 * steps, so a path that spreads one still has to add the text to expect.
 */
const manage = ['Profile', 'Management Options']
const blasts = (family: string) => ['My Campaigns', 'Text Blasts', family]
const contacts = (list: string) => ['Contacts', 'All Contacts', list]
const calendar = (...rows: string[]) => ['Appointments', 'Calendar', ...rows]
/**
 * Strings have to match the whole name of a control. A row's name goes on after the comma, so it
 * needs a pattern for its beginning.
 */
const ines = /^Ines Halvard,/

/**
 * The last entry of each path is never pressed. `Messages` therefore has no steps at all, and
 * `Attachment` presses "Attachments" once and then expects the same word on the screen.
 * `satisfies` rejects unknown routes but keeps the exact keys, which `to` needs to find out
 * whether a route is missing.
 */
const ways = {
  conversations: {
    Messages: ['Ines Halvard'],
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
    AddCategory: [...calendar('Services'), 'Categories', 'Add New', 'New Categories', 'Description'],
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
} satisfies Record<string, { [Route in RouteName]?: Way }>

/**
 * Returns a step and does nothing yet. The typing happens when `walk` calls that step with its
 * page.
 */
const type = (placeholder: string, text: string) => (page: Page) => page.getByPlaceholder(placeholder).fill(text)
const newAccount = 'Create Your Quillory Account'
/**
 * Fills in and submits the first sign-up screen. It is a list of steps without a text to expect,
 * so that the later screens can continue from it.
 */
const company: Step[] = [
  newAccount,
  type('First Name', 'Ann'),
  type('Last Name', 'Lee'),
  type('Company', 'Lee Bikes'),
  type('Email', 'ann@lee.example'),
  (page) => page.getByRole('checkbox', { name: 'I agree to the' }).click(),
  'Create My Account',
]
/**
 * Continues `company` through the second screen, as each sign-up screen can be reached only
 * through the ones before it.
 */
const mobile = [...company, type('Mobile', '5550100999'), 'Text My Code']

const signedOut = {
  Login: ['Remember me'],
  ForgotPassword: ['Forgot Password?', 'Submit'],
} satisfies Record<string, Way>

/** The sign-up screens, which exist only on phones */
const signUp = {
  Signup: [newAccount, 'Create My Account'],
  Signup2: [...company, 'Text My Code'],
  Signup3: [...mobile, '6-digit code'],
  Signup4: [...mobile, type('OTP', '123456'), 'Verify', 'Congratulations!'],
} satisfies Record<string, Way>

/** Routes that need no steps: the splash screen, the tabs, and the empty right pane on tablets */
type OnTheWay = 'Splash' | 'MessagesTab' | 'EmptyDialog'

/** The steps to each route. A missing route is a type error. */
const to: Record<Exclude<RouteName, OnTheWay>, Way> = {
  ...signedOut,
  ...signUp,
  ...ways.conversations,
  ...ways.contacts,
  ...ways['number lists'],
  ...ways.blasts,
  ...ways.appointments,
  ...ways['booking site'],
  ...ways['campaigns, dashboard and data'],
  ...ways['profile and billing'],
  ...ways.management,
  SelectClients: ['Profile', /^Select Clients/, 'Bright Paws'],
}

/** Finds a control by its name: in the open sheet if there is one, or else in the page. */
function control(page: Page, name: string | RegExp) {
  // `body` matches only if there is no dialog, so controls behind an open sheet are never pressed.
  // With several dialogs, the last one in the document counts.
  const within = page.locator('[role=dialog], body:not(:has([role=dialog]))').last()
  // `exact` applies to names given as strings, which must then match in full and in case. A
  // pattern ignores it.
  const [button, ...others] = (['button', 'link', 'tab'] as const).map((role) =>
    within.getByRole(role, { name, exact: true }),
  )
  // Joins the three roles into one locator and takes the first match in the document. The fallback
  // `within` is there for the type, as the list above always has a first entry.
  return others.reduce((any, other) => any.or(other), button ?? within).first()
}

/** Opens and checks each screen of the tour. If SHOTS is set to a folder, saves screenshots there. */
async function walk(page: Page, tour: Record<string, Way>) {
  // Collects the failed replies of the whole tour. They are compared only at the end, so one
  // failure doesn't stop the tour, and the message lists them all with status and address.
  const wrong: string[] = []
  page.on('response', (reply) => void (reply.status() >= 400 && wrong.push(`${reply.status()} ${reply.url()}`)))

  for (const [screen, way] of Object.entries(tour)) {
    await test.step(screen, async () => {
      // Starts each screen from the first page, so a path doesn't depend on where the previous one
      // ended. The session has to survive this load.
      await page.goto('/')
      // Takes all entries but the last, which is the text to expect. For `[ines, 'Just uploaded
      // both W-2s.']`, that is one press.
      for (const step of way.slice(0, -1)) {
        // Functions act on the page directly. Only named controls are searched for in the open
        // sheet and wait for it to close.
        if (typeof step === 'function') await step(page)
        else await closingSheet(page, () => control(page, step).click({ timeout: 15_000 }))
      }
      await expectText(page, String(way.at(-1)))
      // Waits for loading to end. Otherwise the checks below would judge a screen that is only
      // half there.
      await expect(page.getByRole('progressbar', { name: /^Loading/ })).toHaveCount(0)
      await expectAccessible(page)
      // A screen can show its title and still report that its data failed to load, so finding the
      // expected text isn't enough.
      await expectNotShown(page, /went wrong|couldn’t be loaded/)
      // The file name starts with the project, for example `phone-Chat.png`, so that phone and
      // tablet don't overwrite each other's pictures.
      if (process.env.SHOTS)
        await page.screenshot({ path: `${process.env.SHOTS}/${test.info().project.name}-${screen}.png` })
    })
  }
  expect(wrong).toEqual([])
}

/** Runs `act`, and then waits until a sheet that was open before has closed. */
async function closingSheet(page: Page, act: () => Promise<void>) {
  // Takes hold of the open sheet itself before the action, or of nothing if there is none. A
  // locator would be evaluated again later and could find the next sheet, which the press has just
  // opened.
  const [sheet] = await page.getByRole('dialog').elementHandles()
  await act()
  // A press inside a sheet therefore has to close that sheet, or this wait fails. Without the
  // wait, the next step could look for its control in a sheet that is still closing.
  await sheet?.waitForElementState('hidden')
}

// One test walks through a whole table and loads the app anew for each screen. The tour of the
// support user has 20 of them.
test.describe.configure({ timeout: 240_000 })

// Makes one test for each area, so that a failure names the area and the others still run.
for (const [area, tour] of Object.entries(ways)) {
  test(`an owner reaches every screen of ${area}`, onTabletToo, async ({ page }) => {
    await signIn(page, 'owner')
    // The tour begins by loading the first page again, which would cut off a sign-in that is still
    // under way.
    await expectSignedIn(page)
    await walk(page, tour)
  })
}

test('the screens before signing in open without an account', onTabletToo, async ({ page }, { project }) => {
  // The tour of a tablet leaves the sign-up screens out, because the button that leads to them is
  // hidden there.
  await walk(page, project.name === 'phone' ? { ...signedOut, ...signUp } : signedOut)
})

test('staff see three tabs and the media library, and all of their screens open', async ({ page }) => {
  await signIn(page, 'staff')
  await expect(page.getByRole('tab')).toHaveCount(3)
  // The keys only name the steps and the screenshots. Names of their own keep these pictures from
  // replacing the owner's pictures of the same screens.
  await walk(page, {
    StaffContacts: to.UserInfo,
    StaffAppointment: to.NewAppointment,
    StaffMedia: to.MediaLibrary,
    StaffProfile: to.AddUser,
  })
})

test('a partner can publish a campaign, and the partner’s screens open', async ({ page }) => {
  await signIn(page, 'partner')
  await expectSignedIn(page)
  // The campaign screen needs its own path, because a partner is expected to see "Publish As
  // Default" there. The other screens are reached in the same way as by the owner.
  await walk(page, {
    PartnerCampaign: ['Campaigns', 'Publish As Default'],
    PartnerTags: to.CustomerTags,
    PartnerTemplates: to.CannedMessage,
    PartnerMedia: to.MediaLibrary,
  })
})

test('a support user with two clients can open every tab and menu', onTabletToo, async ({ page }) => {
  await signInAsSupport(page)
  // Adds a second client to the one selected at sign-in, which is why the menu below has to say
  // "(2 Selected)".
  await addClient(page, 'Juniper Street')
  await expectSignedIn(page)

  // Where a path expects "Juniper Street Dental", the screen has to name the client that was just
  // added. The other paths show that the owner's steps also work with two clients.
  await walk(page, {
    SupportMenu: ['Profile', '(2 Selected)'],
    SelectClients: to.SelectClients,
    SupportChat: to.Chat,
    SupportNewChat: to.NewChat,
    SupportContacts: to.UserInfo,
    SupportNewContact: ['Contacts', 'New Contact', 'Juniper Street Dental'],
    SupportTags: to.CustomerTags,
    SupportNumbers: to.BlockedContacts,
    SupportBlast: ['My Campaigns', 'New Text Blast', 'Juniper Street Dental'],
    SupportCampaign: ['Campaigns', 'Juniper Street Dental'],
    SupportCalendar: to.Appointment,
    SupportSettings: to.ApptGeneral,
    SupportDashboard: to.Dashboard,
    SupportData: to.DataTable,
    SupportBilling: to.BillingHistory,
    SupportUsers: to.Users,
    SupportOffices: to.AddOffice,
    SupportMedia: to.MediaLibrary,
    SupportKeywords: to.AddShortcode,
    SupportCompany: to.CompanyProfile,
  })
})
