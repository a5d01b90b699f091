import { getTimeTypeHourString, WEEKDAY_HOLIDAY } from '../../../model/settings/product/TimeType'
import { dayColumns, type DayColumn, type VisitTimeTypeRecord } from '../../../model/settings/SettingsRecord'

/** A rate's id, or the text that identifies it until it has one. */
export type Reference = number | string

/** One hour of the table: a day from 0 (Sunday) to 7 (holidays), and the hour as the table counts it. */
export interface Place {
  day: number
  hour: number
}

/** A line of 24 hours. Holidays take three lines, because the table also covers the twelve hours before and after. */
export interface Line {
  name: 'weekday' | 'eve' | 'holiday' | 'dayAfter'
  day: number
  /** The table's hour in a column, or null if there is none. */
  hourAt: (column: number) => number | null
}

const weekdays = [1, 2, 3, 4, 5, 6, 0]
const holiday = { day: WEEKDAY_HOLIDAY }

export const lines: readonly Line[] = [
  ...weekdays.map((day): Line => ({ name: 'weekday', day, hourAt: (column) => column })),
  { ...holiday, name: 'eve', hourAt: (column) => (column < 12 ? null : column - 24) },
  { ...holiday, name: 'holiday', hourAt: (column) => column },
  { ...holiday, name: 'dayAfter', hourAt: (column) => (column < 12 ? column + 24 : null) },
]

const keyOf = (day: number, hour: string) => `${day} ${hour}`
const keyOfPlace = ({ day, hour }: Place) => keyOf(day, getTimeTypeHourString(hour))
const keyOfCell = (cell: VisitTimeTypeRecord) =>
  keyOf(
    dayColumns.findIndex((column) => cell[column]),
    cell.hour,
  )

/** Finds the rate of an hour. */
export function readGrid(cells: readonly VisitTimeTypeRecord[]) {
  const byPlace = new Map(cells.map((cell) => [keyOfCell(cell), cell.priceId ?? cell.priceUIID]))
  return (place: Place): Reference | undefined => byPlace.get(keyOfPlace(place))
}

const pointTo = (rate: Reference | null) => ({
  priceId: typeof rate === 'number' ? rate : null,
  priceUIID: typeof rate === 'string' ? rate : undefined,
})

/** Sets a rate, or none, for some hours of the table. */
export function paint(
  cells: readonly VisitTimeTypeRecord[],
  places: readonly Place[],
  rate: Reference | null,
): VisitTimeTypeRecord[] {
  const known = new Set(cells.map(keyOfCell))
  const painted = new Set(places.map(keyOfPlace))
  const missing = places.filter((place) => !known.has(keyOfPlace(place)))
  const days = Object.fromEntries(dayColumns.map((column) => [column, false])) as Record<DayColumn, boolean>
  return [
    ...cells.map((cell) => (painted.has(keyOfCell(cell)) ? { ...cell, ...pointTo(rate) } : cell)),
    ...missing.map(({ day, hour }) => ({
      ...days,
      [dayColumns[day]!]: true,
      id: null,
      visitTypeId: null,
      hour: getTimeTypeHourString(hour),
      ...pointTo(rate),
    })),
  ]
}

/** Removes a deleted rate from the table. */
export const withoutRate = (cells: readonly VisitTimeTypeRecord[], rate: Reference) =>
  cells.map((cell) => ((cell.priceId ?? cell.priceUIID) === rate ? { ...cell, ...pointTo(null) } : cell))
