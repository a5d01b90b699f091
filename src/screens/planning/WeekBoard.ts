import { getDayAfter, getWeekStart } from '../../common/dates'
import { keepFresh } from '../../ui/useRefresh'
import { Board } from './Board'

/** What the planning board shows of one week, from Monday to Sunday. */
export class WeekBoard extends Board {
  readonly isPartial = true

  protected startOf(date: Date) {
    return getWeekStart(date)
  }

  /** A week is never closed as a whole, only day by day. */
  override get isReadOnly() {
    return false
  }

  get endDate() {
    return getDayAfter(this.startDate, 7)
  }

  /**
   * A week isn't polled: it reloads when the window gets the focus and every few minutes, until the returned function is called.
   */
  follow() {
    return keepFresh(this.reload)
  }

  /** The midnights of its seven days. */
  get days() {
    return Array.from({ length: 7 }, (_, day) => getDayAfter(this.startDate, day))
  }
}
