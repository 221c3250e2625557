/** The days of the week, with the keys that the server uses */
export const WEEK_DAYS = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'].map(
  (title, place) => ({ key: String(place + 1), title }),
)

export const EVERY_DAY = WEEK_DAYS.map(({ key }) => key)

/** Sorts day keys from Sunday to Saturday, and drops unknown ones. */
export const inWeekOrder = (keys: readonly string[]) => EVERY_DAY.filter((key) => keys.includes(key))

/** ['7', '1'] → "Saturday, Sunday". Unknown keys are left out. */
export const showDays = (keys: readonly string[]) =>
  keys.flatMap((wanted) => WEEK_DAYS.find(({ key }) => key === wanted)?.title ?? []).join(', ')
