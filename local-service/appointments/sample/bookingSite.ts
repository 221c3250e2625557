import { nextId, type Client } from '../../core/state'
import { addressOf, bit, type Link, type Provider, type Secretary, type Service } from '../records'

const workday = { start: '09:00', end: '17:00', breaks: [{ start: '12:00', end: '12:30' }] }
export const workingPlan = JSON.stringify({
  sunday: null,
  monday: workday,
  tuesday: workday,
  wednesday: workday,
  thursday: workday,
  friday: workday,
  saturday: { start: '09:00', end: '13:00', breaks: [] },
})

export const sampleSecretaries = (providers: Provider[]): Secretary[] =>
  ['Rosa Quint', 'Walt Ferris', 'Yuna Bright'].map((name, index) => {
    const [first_name = '', last_name = ''] = name.split(' ')
    return {
      id: String(nextId()),
      first_name,
      last_name,
      email: index === 2 ? '' : `${first_name}.${last_name}@quillory.example`.toLowerCase(),
      settings: { notifications: bit(index === 0) },
      providers: providers.slice(0, 2 - index).map(({ id }) => id),
    }
  })

const links = [
  ['welcome', 'english'],
  ['bienvenidos', 'spanish'],
  ['spring offer', 'english'],
] as const

export const sampleLinks = (providers: Provider[], services: Service[]): Link[] =>
  links.flatMap(([identifier, language], index) => {
    const provider = providers[index]
    const service = index < 2 ? services[index] : undefined
    if (!provider) return []
    return {
      id: String(nextId()),
      identifier,
      language,
      id_services: service?.id ?? '0',
      id_users_provider: provider.id,
      service_name: service?.name ?? '',
      booking_link: addressOf(provider, identifier),
    }
  })

export const sampleSettings = ({ company }: Client) =>
  new Map<string, unknown>(
    Object.entries({
      company_name: company,
      company_email: 'office@quillory.example',
      company_link: 'https://www.quillory.example',
      appointment_confirmation_text: 'Thank you for booking with us. Please arrive five minutes early.',
      appointment_confirmation_text_overrides: [],
      google_analytics_code: '',
      date_format: 'MDY',
      customer_notifications: '1',
      require_captcha: '0',
      company_working_plan: workingPlan,
      book_advance_timeout: '30',
      primary_color: '#2E86C1',
      secondary_color: '#8FD3C7',
      background_color: '#FFFFFF',
      fore_color: '#181A3B',
      booking_page: 'classic',
      booking_page_message: 'Pick a time that suits you.',
      email_added_confirmation_subject: 'Your appointment is booked',
      email_added_confirmation_content: `<h2>See you soon</h2><p>Your appointment with ${company} is booked.</p>`,
      email_updated_confirmation_subject: 'Your appointment has changed',
      email_updated_confirmation_content:
        "<P class='note'>Your appointment has a <i>new time</i>.<br/>Please check it.",
      email_deleted_confirmation_subject: 'Your appointment is cancelled',
      email_deleted_confirmation_content: '<p>We&#39;re sorry to miss you. You can book again at any time.</p>',
    }),
  )
