import { strings } from '@/app/strings'
import { getDmarcPolicy } from '@/services/bookingSite'
import { statuses } from './ApptStatus'
import { overrides } from './ConfirmationOverridesModal'
import { switchRow, textRow } from './rows'
import { valueOf, type Values } from './setting'
import { SettingField, SettingsScreen } from './SettingsScreen'

const name = textRow('company_name', strings.CompanyName, {
  isRequired: true,
  caption: 'Company name will be displayed everywhere on the system (required).',
})

const email = textRow('company_email', strings.CompanyEmail, {
  isRequired: true,
  kind: 'email',
  caption:
    'This will be the company email address. It will be used as the sender and the reply address of the system emails (required).',
})

const link = textRow('company_link', strings.CompanyLink, {
  isRequired: true,
  kind: 'url',
  caption: 'Company link should point to the official website of the company (required).',
})

const confirmation = textRow('appointment_confirmation_text', strings.AppointmentConfirmationText, {
  isRequired: true,
  multiline: true,
  caption: 'This text will be added to the appointment confirmation emails.',
})

const pageRows = [
  textRow('google_analytics_code', strings.GoogleAnalyticsID, {
    caption: 'Add your Google Analytics ID to be included in the booking page.',
  }),
  textRow('date_format', strings.DateFormat, {
    caption: 'Change the date display format (D - Date, M - Month, Y - Year).',
  }),
  textRow('short_base_url', strings.BookingPageURL, {
    kind: 'url',
    caption: 'Used when generating booking links from the backend.',
  }),
]

const switches = [
  switchRow(
    'customer_notifications',
    strings.SendCustomerNotification,
    'Defines whether the customer will receive email notifications whenever there is a schedule change on one of his appointments.',
  ),
  switchRow(
    'require_captcha',
    strings.RequireCAPTCHA,
    'When enabled, the customers will have to type a random generated CAPTCHA string before booking/updating an appointment.',
  ),
]

const rows = [name, email, link, statuses, confirmation, ...pageRows, ...switches, overrides]

async function checkSender(values: Values) {
  const check = await getDmarcPolicy(valueOf(email, values).trim())
  return check.status ? undefined : check
}

/** Edits the company's details on its booking site, the appointment statuses and the confirmation texts. */
export const ApptGeneral = () => (
  <SettingsScreen title={strings.General} rows={rows} beforeSave={checkSender}>
    {(form) => (
      <>
        <SettingField form={form} of={name} />
        <SettingField form={form} of={email} />
        <SettingField form={form} of={link} />
        <SettingField form={form} of={statuses} />
        <SettingField form={form} of={confirmation} />
        <SettingField form={form} of={overrides} />
        {pageRows.map((row) => (
          <SettingField key={row.name} form={form} of={row} />
        ))}
        {switches.map((row) => (
          <SettingField key={row.name} form={form} of={row} />
        ))}
      </>
    )}
  </SettingsScreen>
)
