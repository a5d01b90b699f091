import { compareDays, getDateStart, type Instant } from '../../common/dates'
import { getCountryCode } from '../../common/properties'
import { Collection } from '../Collection'
import { Model } from '../Model'
import type { HolidayRecord } from './SettingsRecord'

declare module '../../common/vl' {
  interface Vl {
    holidayCollection: PublicHolidaysCollection | null
  }
}

const holidays = 'settings/global/publicHolidays'

/** A public holiday. */
export class PublicHolidays extends Model<HolidayRecord> {
  protected override urlRoot() {
    return holidays
  }
}

/** The public holidays of the organisation's country. */
export class PublicHolidaysCollection extends Collection<PublicHolidays> {
  protected make(values: Partial<HolidayRecord>) {
    return new PublicHolidays(values)
  }

  override url() {
    return `${holidays}/${getCountryCode()}`
  }

  override comparator(holiday: PublicHolidays) {
    return holiday.get('date')
  }

  isDatePublicHoliday(date: Instant) {
    return this.some((holiday) => compareDays(holiday.get('date'), date))
  }

  /** Here a holiday lasts until 6 o'clock the next morning. @public */
  isDateExtendedPublicHoliday(instant: Instant) {
    const time = new Date(instant).getTime()
    return this.some((holiday) => {
      const start = getDateStart(holiday.get('date'))
      const end = new Date(start).setHours(24 + 5, 59, 59, 999)
      return time >= start.getTime() && time < end
    })
  }
}
