import {
  getDayAfter,
  getMonthStart,
  getShortTimeString,
  getTwoDigitString,
  type Instant,
} from '../../../common/dates'
import { TIME_DAY } from '../../../common/constants'
import { getNumberText } from '../../../common/getNumberText'
import { sameId } from '../../../common/sameId'
import { inFinland } from '../../../common/properties'
import { t, type TextKey } from '../../../common/texts'
import type { Service } from '../../../model/service/Service'
import { getElementName, isMeasured } from '../../../model/service/ServiceElement'
import type { ServiceElementRecord, ServiceElementUiType } from '../../../model/service/ServiceRecord'
import type { ServiceValue } from '../../../model/service/ServiceValue'
import type { ServiceValueMedicine } from '../../../model/service/ServiceValueMedicine'

type CellText = (value: ServiceValue, element: ServiceElementRecord) => string

/** Null: the table always shows a dash. */
const cellTexts: Record<ServiceElementUiType, CellText | null> = {
  CHECKBOX: (value) => (value.getBoolValue() ? 'OK' : '-'),
  NUMBER: getMeasuredText,
  SIGNATURE: (value) => (value.getValue() ? 'OK' : '-'),
  MEDICINELIST: (value) =>
    value
      .getGivenMedicines()
      .filter((medicine) => medicine.getMark() !== null)
      .map(getMedicineText)
      .join(', ') || '-',
  TEXTFIELD: getWrittenText,
  LIST: getWrittenText,
  IMAGE: () => 'OK',
  EMAIL: null,
  STATUS: null,
}

/** The table's text for one field of one visit. */
export function getCellText(element: ServiceElementRecord, values: readonly ServiceValue[]) {
  // Each photo has its own value, even if it never arrived.
  const value = values.find((one) => element.uiType !== 'IMAGE' || one.getIntValue())
  return (value && cellTexts[element.uiType]?.(value, element)) ?? '-'
}

/** A dash means that nothing was written. */
function getWrittenText(value: ServiceValue) {
  return value.getText().trim() || '-'
}

function getMeasuredText(value: ServiceValue, { decimalAmount }: ServiceElementRecord) {
  const whole = value.getIntValue()
  if (decimalAmount === 0 && whole) return String(whole)
  const number = value.getFloatValue()
  return number ? getNumberText(number, decimalAmount ?? 0, true) : '-'
}

/** "Evening: Warfarin (3 mg) 18:05, Not given" */
function getMedicineText(medicine: ServiceValueMedicine) {
  const { type, name, strength, timestamp } = medicine.attributes
  const slot = type ? `${t(`clients.medicines.${type.toLowerCase()}` as TextKey)}: ` : ''
  const time = timestamp ? ` ${getShortTimeString(new Date(timestamp))}` : ''
  const refusal =
    medicine.getMark() === 'notGiven' ? `, ${t('clients.medicines.administration.not given')}` : ''
  return `${slot}${name} (${strength ?? ''})${time}${refusal}`
}

interface Measurement {
  time: number
  value: number
}

/** Values measured in the same unit, which share a graph. */
export interface MeasurementGroup {
  /** The unit, or the field's name if it has none. */
  key: string
  series: { element: ServiceElementRecord; label: string; points: Measurement[] }[]
}

/** All numbers recorded for a service. */
export function getMeasurements(service: Service, values: readonly ServiceValue[]): MeasurementGroup[] {
  const groups = new Map<string, MeasurementGroup>()
  for (const element of service.get('serviceElements') ?? []) {
    if (!isMeasured(element.uiType)) continue
    const points = values
      .filter((value) => sameId(value.get('serviceElementId'), element.id))
      .map((value) => ({
        time: value.get('timestamp') ?? 0,
        value: value.getFloatValue() ?? readZero(value),
      }))
      .filter((point): point is Measurement => point.value !== null)
    if (!points.length) continue
    const label = getElementName(element) ?? ''
    const key = element.unit || label
    const group = groups.get(key) ?? { key, series: [] }
    groups.set(key, group)
    group.series.push({ element, label: label || key, points })
  }
  return [...groups.values()]
}

/** A measured 0 that arrived as a number isn't a missing value. */
const readZero = (value: ServiceValue) => (value.getValue() === 0 ? 0 : null)

const wholeNumbers = (values: (number | string | null)[]) =>
  values.map((value) => Number.parseInt(String(value), 10)).filter((value) => !Number.isNaN(value))

const margin = 0.3

/** The range of the value axis: 30 % beyond the values, or beyond the fields' limits if all values are the same. */
export function getValueAxis({ series }: MeasurementGroup): [number | 'auto', number | 'auto'] {
  const spread = (values: number[]) => [Math.min(...values), Math.max(...values)] as const
  let [low, high] = spread(wholeNumbers(series.flatMap(({ points }) => points.map(({ value }) => value))))
  if (low === high) {
    low = Math.min(...wholeNumbers(series.map(({ element }) => element.minValue)))
    high = Math.max(...wholeNumbers(series.map(({ element }) => element.maxValue)))
  }
  if (!(low < high && Number.isFinite(low) && Number.isFinite(high))) return ['auto', 'auto']
  return [low - margin * Math.abs(low), high + margin * Math.abs(high)]
}

const daysWithOwnTick = 60

/** The times below a graph: each day, or each month in longer ranges. */
export function getTicks(start: Instant, end: Instant) {
  const first = new Date(start)
  const dayCount = Math.round((Number(end) - Number(start)) / TIME_DAY)
  const ticks: number[] = []
  for (let place = 0; ; place++) {
    const tick =
      dayCount < daysWithOwnTick
        ? getDayAfter(first, place)
        : new Date(getMonthStart(first).setMonth(first.getMonth() + place))
    if (tick.getTime() > Number(end)) return ticks
    if (tick.getTime() >= Number(start)) ticks.push(tick.getTime())
  }
}

/** "05.03." or "05 Mar" */
export function getTickText(time: number) {
  const date = new Date(time)
  const day = getTwoDigitString(date.getDate())
  if (inFinland()) return `${day}.${getTwoDigitString(date.getMonth() + 1)}.`
  return `${day} ${t(`calendar.month_names_short_${date.getMonth()}` as TextKey)}`
}
