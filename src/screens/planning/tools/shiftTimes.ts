import { getTwoDigitString, type Instant } from '../../../common/dates'

/** "08:00" */
export function getClockTime(time: Instant) {
  const moment = new Date(time)
  return `${getTwoDigitString(moment.getHours())}:${getTwoDigitString(moment.getMinutes())}`
}

/** The moments of a shift that begins on a day. One that ends by the clock before its start ends on the next day. */
export function placeShift(day: Instant, start: string, end: string) {
  const at = (time: string, daysLater = 0) => {
    const [hours, minutes] = time.split(':').map(Number)
    const date = new Date(day)
    return new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysLater, hours, minutes).getTime()
  }
  return { slotStartTime: at(start), slotEndTime: at(end, start > end ? 1 : 0) }
}
