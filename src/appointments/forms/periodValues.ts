import type { Dayjs } from 'dayjs'
import { isOn } from '@/app/values'
import { wireId } from '@/appointments/wireIds'
import type { Provider, UnavailablePeriod, UnavailableSaveRequest } from '@/services/appointments'
import { spanFrom, spanOf, type Span } from './span'

export type PeriodValues = Span & { id_users_provider: string; type: string; notes: string }

export const toValues = (data: Partial<UnavailablePeriod>): PeriodValues => ({
  id_users_provider: String(data.id_users_provider ?? ''),
  ...spanOf(data),
  type: isOn(data.is_free) ? 'Free' : 'Busy',
  notes: data.notes ?? '',
})

export const newValues = (start: Dayjs) => toValues(spanFrom(start))

export const toRequest = (values: PeriodValues, providers?: Provider[]): UnavailableSaveRequest => ({
  ...spanOf(values),
  is_free: values.type === 'Free',
  notes: values.notes.trim(),
  id_users_provider: wireId(values.id_users_provider, providers),
})
