import type { CsvValue } from '../../../common/csv'
import { ELanguageFI, TIME_MINUTE } from '../../../common/constants'
import { getDateString, getModelDateString, getShortTimeString, onCompanyClock } from '../../../common/dates'
import { getDistanceFromKilometers, getDistanceUnit } from '../../../common/distances'
import { getCurrency } from '../../../common/strings'
import { language, t } from '../../../common/texts'
import type { Column } from '../../../ui/table'

/** A column on the screen and on paper, and its form in a spreadsheet. */
export interface ReportColumn<Row> extends Column<Row> {
  csv?: (row: Row) => CsvValue
  /** The label with its unit, which the numbers in a spreadsheet don't show. */
  csvLabel?: string
  total?: (rows: readonly Row[]) => string
  /** The columns that replace this one in a spreadsheet. */
  parts?: ReportColumn<Row>[]
}

type Time = number | null | undefined

/** Days and times follow the organisation's time zone, not this device's. */
export const getClockText = (time: Time) => (time ? getShortTimeString(onCompanyClock(time)) : '')

/** Hours and minutes, such as "152:05". The text is rounded, so add up the minutes instead. */
export function getHoursText(minutes: number) {
  const whole = Math.round(Math.abs(minutes))
  const sign = minutes < 0 && whole ? '−' : ''
  return `${sign}${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`
}

const sumOf = <Row>(rows: readonly Row[], value: (row: Row) => number | null | undefined) =>
  rows.reduce((sum, row) => sum + (value(row) ?? 0), 0)

export const textColumn = <Row>(
  name: string,
  label: string,
  value: (row: Row) => string | null | undefined,
  width?: number | string,
): ReportColumn<Row> => ({ name, label, value, width })

export const dayColumn = <Row>(
  name: string,
  label: string,
  value: (row: Row) => Time,
  whenEmpty = '',
): ReportColumn<Row> => {
  const show = (write: (time: number) => string) => (row: Row) => {
    const time = value(row)
    return time == null ? whenEmpty : write(onCompanyClock(time))
  }
  return { name, label, value, width: 110, show: show(getDateString), csv: show(getModelDateString) }
}

/** A span of clock times, such as "08:05–08:45". A spreadsheet gets a column for each time. */
export const spanColumn = <Row>(
  name: string,
  label: string,
  start: (row: Row) => Time,
  end: (row: Row) => Time,
): ReportColumn<Row> => ({
  name,
  label,
  width: 116,
  value: start,
  show: (row) => (start(row) || end(row) ? `${getClockText(start(row))}–${getClockText(end(row))}` : ''),
  parts: [
    clockColumn(name, `${label}: ${t('reports.from')}`, start),
    clockColumn(name, `${label}: ${t('reports.to')}`, end),
  ],
})

export const clockColumn = <Row>(
  name: string,
  label: string,
  value: (row: Row) => Time,
): ReportColumn<Row> => ({
  name,
  label,
  width: 80,
  value,
  show: (row) => getClockText(value(row)),
  csv: (row) => getClockText(value(row)),
})

export const countColumn = <Row>(
  name: string,
  label: string,
  value: (row: Row) => number,
): ReportColumn<Row> => ({
  name,
  label,
  value,
  isNumber: true,
  width: 110,
  total: (rows) => String(sumOf(rows, value)),
})

/** Shows minutes as hours and minutes. A spreadsheet gets plain minutes, which it can add up. */
export const hoursColumn = <Row>(
  name: string,
  label: string,
  value: (row: Row) => number | null | undefined,
  hasTotal = true,
): ReportColumn<Row> => ({
  name,
  label,
  value,
  isNumber: true,
  width: 116,
  show: (row) => {
    const minutes = value(row)
    return minutes == null ? '' : getHoursText(minutes)
  },
  csv: (row) => {
    const minutes = value(row)
    return minutes == null ? '' : Math.round(minutes * 100) / 100
  },
  csvLabel: `${label} (${t('units.minutes short')})`,
  ...(hasTotal && { total: (rows) => getHoursText(sumOf(rows, value)) }),
})

/** A sum with its thousands set apart, such as "12 345,60". */
const getSumText = (sum: number, decimals: number) =>
  sum.toLocaleString(language() === ELanguageFI ? 'fi-FI' : 'en-IE', {
    minimumFractionDigits: decimals,
    maximumFractionDigits: decimals,
  })

const getMoneyText = (amount: number) => getSumText(amount, 2)

/** The total adds up the amounts as the lines show them, in whole cents. */
export const moneyColumn = <Row>(
  name: string,
  label: string,
  value: (row: Row) => number,
  hasTotal = true,
): ReportColumn<Row> => ({
  name,
  label: `${label}, ${getCurrency()}`,
  value,
  isNumber: true,
  width: 116,
  show: (row) => getMoneyText(value(row)),
  ...(hasTotal && {
    total: (rows) => getMoneyText(sumOf(rows, (row) => Math.round(value(row) * 100)) / 100),
  }),
})

const distanceText = (metres: number) => getSumText(getDistanceFromKilometers(metres / 1000), 1)

export const distanceColumn = <Row>(
  name: string,
  label: string,
  metres: (row: Row) => number,
): ReportColumn<Row> => ({
  name,
  label: `${label},${getDistanceUnit()}`,
  value: metres,
  isNumber: true,
  width: 130,
  show: (row) => (metres(row) ? distanceText(metres(row)) : ''),
  csv: (row) => Math.round(getDistanceFromKilometers(metres(row) / 1000) * 1000) / 1000,
  total: (rows) => distanceText(sumOf(rows, metres)),
})

export const minutesBetween = (start: Time, end: Time) => (start && end ? (end - start) / TIME_MINUTE : null)

/** The sums below a table. */
export const getTotals = <Row>(rows: readonly Row[], columns: readonly ReportColumn<Row>[]) =>
  rows.length && columns.some(({ total }) => total)
    ? Object.fromEntries(columns.map(({ name, total }) => [name, total?.(rows)]))
    : undefined
