import { strings } from '@/app/strings'
import type { Family } from '@/blasts/families'
import { check, required, type Check } from '@/frames/form'
import type { BlastForm, Step } from './blastForm'
import { isWholeDate } from './eventDate'
import type { Setting } from './requests'

type Account = { hideContactLists: boolean; choosesOffice: boolean }

export const ENTER_EVENT_DATE = 'Enter Event Date'

export const isComplete = ({ message, reminderNumber, reminderType, beforeOrAfter }: Step) =>
  [message, reminderNumber, reminderType, beforeOrAfter].every((value) => value.trim() !== '')

/** The checks before "Next" or "Save". The message of the first one that fails is shown, so their order matters. */
export function checksOf(family: Family, { hideContactLists, choosesOffice }: Account): Check<BlastForm>[] {
  const title = required<BlastForm>('name', strings.PleaseEnterTitle)
  const permission = check<BlastForm>(
    'access',
    strings.PleaseSelectPermission,
    (form) => !form.isTemplate || form.access !== '',
  )
  const days = required<BlastForm>('days', strings.PleaseSelectDays)
  const office = check<BlastForm>(
    'officeId',
    strings.PleaseSelectOffice,
    (form) => !choosesOffice || form.officeOption === 'associated' || form.officeId !== '',
  )

  if (family === 'drip')
    return [
      title,
      required('description', strings.PleaseEnterDescription),
      permission,
      required('tagIds', strings.PleaseSelectSendTags),
      days,
      office,
      check('steps', strings.PleaseEnterDripMessageDetail, ({ steps }) => steps.every(isComplete)),
      check('eventDate', ENTER_EVENT_DATE, (form) => !form.usesEventDate || isWholeDate(form.eventDate)),
    ]

  return [
    required('message', strings.PleaseEnterMessage),
    title,
    permission,
    check(
      'tagIds',
      strings.PleaseSelectContactOrTags,
      ({ lists, tagIds }) => hideContactLists || lists.length + tagIds.length > 0,
    ),
    check('timeZone', strings.SelectTimezone, ({ isSchedule, timeZone }) => !isSchedule || timeZone !== ''),
    days,
    office,
  ]
}

/**
 * The server's records don't contain the contact lists of a blast or template, except for one list of a recurring
 * blast. So the editor can't restore the others. Returns a warning to show before saving, until the user has chosen
 * lists.
 */
export function lostLists({ lists }: BlastForm, { data, hideContactLists }: Setting) {
  const isUntouched = lists.join() === data?.lists.map(({ id }) => id).join()
  if (!isUntouched || hideContactLists) return undefined
  if (lists.length > 0) return 'Only one contact list is kept. If this text has more, choose them again.'
  // Drip campaigns have no lists. A recurring blast whose record has no list was sent to none.
  if (data.family === 'drip' || (data.family === 'recurring' && data.from === 'BLAST')) return undefined
  return 'Contact lists aren’t kept. If this text has any, choose them again.'
}
