import { now } from '../../common/clock'
import { TIME_DAY } from '../../common/constants'
import { getDateStart, type Instant } from '../../common/dates'

/** The number of days until the next birthday (0 is today), and the age reached on it. */
export function getNextBirthday(dateOfBirth: Instant, today: Instant = getDateStart(now())) {
  const born = new Date(dateOfBirth)
  const inYear = (year: number) => ({
    // Rounded, because a day is an hour shorter or longer when the clocks change.
    days: Math.round((new Date(year, born.getMonth(), born.getDate()).getTime() - +today) / TIME_DAY),
    years: year - born.getFullYear(),
  })
  const year = new Date(today).getFullYear()
  const thisYear = inYear(year)
  return thisYear.days < 0 ? inYear(year + 1) : thisYear
}
