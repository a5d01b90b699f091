import { getTimeTypeHourString, WEEKDAY_HOLIDAY } from '../../../common/billing'
import { Collection } from '../../Collection'
import { Model } from '../../Model'
import { dayColumns, type DayColumn, type VisitTimeTypeRecord } from '../SettingsRecord'

export { getTimeTypeHourString, WEEKDAY_HOLIDAY }

type Reference = string | number | null | undefined

/** One hour in the price table of a visit type. It refers to a price by its id, or by its client-side id until it is saved. */
export class TimeType extends Model<VisitTimeTypeRecord> {
  protected override defaults(): Partial<VisitTimeTypeRecord> {
    const days = Object.fromEntries(dayColumns.map((column) => [column, false])) as Record<DayColumn, boolean>
    return { id: null, visitTypeId: null, ...days, priceId: null }
  }

  getHour() {
    return this.get('hour')
  }

  /** @public */
  setHour(hour: string) {
    this.set('hour', hour)
  }

  getHourNumber() {
    return Number.parseInt(this.get('hour'), 10)
  }

  isActiveForWeekDay(day: number) {
    const column = dayColumns[day]
    return column !== undefined && this.get(column) === true
  }

  setActiveDay(day: number) {
    const column = dayColumns[day]
    if (column) this.set({ [column]: true })
  }

  getActiveDay(): number | undefined {
    const day = dayColumns.findIndex((column) => this.get(column))
    return day < 0 ? undefined : day
  }

  /** Monday 0 to Sunday 6, holidays 7. */
  getActiveDayStartOnMonday(): number | undefined {
    const day = this.getActiveDay()
    return day === undefined || day === WEEKDAY_HOLIDAY ? day : (day + 6) % 7
  }

  getPriceId(): Reference {
    return this.get('priceId') ?? this.get('priceUIID')
  }

  setPriceId(reference: Reference) {
    const isStored = reference != null && reference !== '' && !Number.isNaN(Number(reference))
    this.set({
      priceId: isStored ? Number(reference) : null,
      priceUIID: isStored || reference == null ? undefined : String(reference),
    })
  }

  pointsTo(priceId: Reference, clientSideId: string) {
    const reference = this.getPriceId()
    return reference != null && (reference === priceId || reference === clientSideId)
  }
}

/** The price table of a visit type. */
export class TimeTypeCollection extends Collection<TimeType> {
  protected make(values: Partial<VisitTimeTypeRecord>) {
    return new TimeType(values)
  }

  getTimeTypeByDayAndHour(day: number, hour: string) {
    return this.find((cell) => cell.isActiveForWeekDay(day) && cell.getHour() === hour)
  }

  getPriceIdByDayAndHour(day: number, hour: string): string | number | null {
    return this.getTimeTypeByDayAndHour(day, hour)?.getPriceId() ?? null
  }

  /** @public */
  isPriceIdUsed(priceId: Reference, clientSideId: string) {
    return this.some((cell) => cell.pointsTo(priceId, clientSideId))
  }

  /** The first hour of the week, counted from Monday, in which a price is used. */
  getFirstUsageIndex(priceId: Reference, clientSideId: string): number | undefined {
    const places = this.filter((cell) => cell.pointsTo(priceId, clientSideId))
      .map((cell) => ({ day: cell.getActiveDayStartOnMonday() ?? Infinity, hour: cell.getHourNumber() }))
      .sort((a, b) => a.day - b.day || a.hour - b.hour)
    return places[0] && places[0].day * 24 + places[0].hour
  }

  /** @public */
  clearPrices() {
    for (const cell of this.models) cell.setPriceId(null)
  }
}
