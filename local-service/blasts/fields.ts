import { day, filled, listOf, matching, oneOf, optional, record, text, weekDays, whole } from '../core/fields'

/** Fields that one-time blasts, recurring blasts, drip campaigns or their templates have in common */

export const idsOrNone = matching('ids with commas between them, or empty', /^([\w-]+(,[\w-]+)*)?$/)
const clock = matching('a time like 09:05 PM', /^(0[1-9]|1[0-2]):[0-5]\d [AP]M$/)
export const looseDay = matching('a date like 2026-3-7', /^\d{4}-[1-9]\d?-[1-9]\d?$/)
export const emptyText = matching('an empty text', /^$/)

/** A boolean that the app sends as a string, even in JSON */
export const trueOrFalse = oneOf('true', 'false')

/** The fields that one-time blasts, recurring blasts and the templates of both have in common */
export const mailingFields = {
  listShortName: idsOrNone,
  tagIds: idsOrNone,
  suppressLists: idsOrNone,
  suppressBlastIds: idsOrNone,
  mediaFileIds: idsOrNone,
  startDate: day,
  startTime: clock,
  endTime: clock,
  resumeStartTime: clock,
  resumeEndTime: clock,
  timeZone: text,
  sendOn: weekDays,
  proceedWithCadence: trueOrFalse,
  sendFromOneOffice: trueOrFalse,
  fromOfficeId: optional(whole),
}

export const recurringFields = {
  ...mailingFields,
  recurringTextBlastName: filled,
  messageTemplate: filled,
  suppressTags: idsOrNone,
  endDate: day,
  recurringNumber: text,
  recurringInterval: matching('Days, Weeks or Months', /^(days|weeks|months)$/i),
  recurringWeekOfMonth: whole,
  recurringDayOfWeek: whole,
}

export const dripDetailFields = {
  customerTagId: idsOrNone,
  description: filled,
  eventDate: matching('a date like 03/07/2026, or empty', /^(\d\d\/\d\d\/\d{4})?$/),
  name: filled,
  sendFromAssociatedOffice: trueOrFalse,
  sendFromOffice: optional(whole),
  stopOnResponse: trueOrFalse,
  suppressTagId: idsOrNone,
}

export const dripFields = {
  campaignId: oneOf('15'),
  type: oneOf('DripCampaign'),
  startTime: clock,
  endTime: clock,
  sendOn: weekDays,
  messagesDetails: listOf(
    record({
      beforeOrAfter: oneOf('BEFORE', 'AFTER'),
      message: filled,
      reminderNumber: filled,
      reminderType: matching('Days, Weeks or Months', /^(days|weeks|months)$/i),
      mediaFileIds: idsOrNone,
    }),
    { least: 1 },
  ),
}

/** "02:30 PM" → "14:30:00" */
export function in24Hours(time: string) {
  const hour = (Number(time.slice(0, 2)) % 12) + (time.endsWith('PM') ? 12 : 0)
  return `${String(hour).padStart(2, '0')}${time.slice(2, 5)}:00`
}
