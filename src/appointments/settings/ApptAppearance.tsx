import { strings } from '@/app/strings'
import { textOf } from '@/app/values'
import { SingleTag } from '@/app/widgets/Choosers'
import { ColorField } from '@/app/widgets/ColorModal'
import { Labelled } from '@/app/widgets/Fields'
import { uploadCompanyLogo } from '@/services/bookingSite'
import type { Id } from '@/services/records'
import { LogoField, type Logo } from './LogoField'
import { textRow } from './rows'
import { valueOf, type Setting, type Values } from './setting'
import { SettingField, SettingsScreen } from './SettingsScreen'

/** Adds the time to the logo's URL. A new logo can have the URL of the old one, which would be shown from the cache. */
const uncached = (url: string) =>
  /^https?:\/\//i.test(url) ? `${url}${url.includes('?') ? '&' : '?'}${Date.now()}` : ''

const logo: Setting<Logo> = {
  name: 'company_logo',
  label: strings.CompanyLogo,
  control: LogoField,
  read: (stored) => ({ url: uncached(textOf(stored)) }),
}

const colors = Object.entries({
  primary_color: strings.PrimaryColor,
  secondary_color: strings.SecondaryColor,
  background_color: strings.BackgroundColor,
  fore_color: strings.ColorForDates,
}).map(([name, label]): Setting<string> => ({
  name,
  label,
  isRequired: true,
  control: ColorField,
  read: textOf,
  write: textOf,
}))

const message = textRow('booking_page_message', strings.BookingPageMessage, { multiline: true, placeholder: '' })

const pages = [
  { id: 'classic', title: 'Classic' },
  { id: 'time_zone_enhanced', title: 'Time Zone Enhanced' },
]

const page: Setting<string> = {
  name: 'booking_page',
  label: strings.BookingPage,
  isRequired: true,
  control: ({ title, ...choice }) => (
    <Labelled title={title}>
      <SingleTag {...choice} choices={pages} placeholder="Select Booking Page" />
    </Labelled>
  ),
  read: (stored) => (stored === 'classic' ? stored : 'time_zone_enhanced'),
  write: textOf,
}

const rows = [logo, ...colors, message, page]

function uploadLogo(values: Values, clientId: Id) {
  const { picked } = valueOf(logo, values)
  return picked && uploadCompanyLogo(picked, clientId)
}

/** Edits the look of the booking site: logo, colors, message and page layout. */
export const ApptAppearance = () => (
  <SettingsScreen title={strings.Appearance} rows={rows} beforeSave={uploadLogo}>
    {(form) => (
      <>
        <SettingField form={form} of={logo} />
        {[page, message, ...colors].map((row) => (
          <SettingField key={row.name} form={form} of={row} />
        ))}
      </>
    )}
  </SettingsScreen>
)
