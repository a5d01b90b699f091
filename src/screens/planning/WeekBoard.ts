import { getDayAfter, getWeekStart } from '../../common/dates'
import { keepFresh } from '../../ui/useRefresh'
import { Board } from './Board'

/** What the planning board shows of one week, from Monday to Sunday. */
export class WeekBoard extends Board {
  readonly isPartial = true

  protected startOf(date: Date) {
    return getWeekStart(date)
  }

  /** Its days are closed one by one. */
  override get isReadOnly() {
    return false
  }

  get endDate() {
    return getDayAfter(this.startDate, 7)
  }

  /** No poll tells what others change: it loads again with the focus and every few minutes, until the answer is called. */
  follow() {
    return keepFresh(this.reload)
  }

  /** The midnights of its seven days. */
  get days() {
    return Array.from({ length: 7 }, (_, day) => getDayAfter(this.startDate, day))
  }
}
