import { isOn, textOf } from '@/app/values'
import { wireId, wireSequence } from '@/appointments/wireIds'
import type { AppointmentService, ServiceCategory, ServiceSaveRequest } from '@/services/serviceCatalog'

export type ServiceValues = Omit<ServiceSaveRequest, 'id' | 'id_service_categories'> & { category_id: string }

export const toValues = (data?: AppointmentService): ServiceValues => ({
  name: textOf(data?.name),
  duration: textOf(data?.duration),
  description: textOf(data?.description),
  availabilities_type: data?.availabilities_type === 'fixed' ? 'fixed' : 'flexible',
  attendants_number: textOf(data?.attendants_number),
  // Kept as the stored text until the user changes an override, so that text which the app can't parse isn't lost.
  attendants_number_overrides: data?.attendants_number_overrides || '[]',
  display_sequence: textOf(data?.display_sequence),
  private: isOn(data?.private),
  requires_email: isOn(data?.requires_email),
  disallow_multiple_appointments_for_email: isOn(data?.disallow_multiple_appointments_for_email),
  category_id: textOf(data?.category_id).replace(/^0$/, ''),
  min_attendees: textOf(data?.min_attendees),
  max_attendees: textOf(data?.max_attendees),
})

export const toRequest = (values: ServiceValues, categories?: ServiceCategory[]): ServiceSaveRequest => ({
  name: values.name.trim(),
  duration: values.duration.trim(),
  description: values.description.trim(),
  availabilities_type: values.availabilities_type,
  attendants_number: values.attendants_number.trim(),
  attendants_number_overrides: values.attendants_number_overrides,
  display_sequence: wireSequence(values.display_sequence),
  private: values.private,
  requires_email: values.requires_email,
  disallow_multiple_appointments_for_email: values.disallow_multiple_appointments_for_email,
  id_service_categories: values.category_id ? wireId(values.category_id, categories) : undefined,
  min_attendees: values.min_attendees.trim(),
  max_attendees: values.max_attendees.trim(),
})
