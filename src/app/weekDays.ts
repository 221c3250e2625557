/** The days of the week under the keys by which the server knows them. */
export const WEEK_DAYS = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'].map(
  (title, place) => ({ key: String(place + 1), title }),
)

export const EVERY_DAY = WEEK_DAYS.map(({ key }) => key)

/** The keys that are days, Sunday first. */
export const inWeekOrder = (keys: readonly string[]) => EVERY_DAY.filter((key) => keys.includes(key))

/** "Saturday, Sunday" for 7 and 1; a key that is no day is left out. */
export const showDays = (keys: readonly string[]) =>
  keys.flatMap((wanted) => WEEK_DAYS.find(({ key }) => key === wanted)?.title ?? []).join(', ')
