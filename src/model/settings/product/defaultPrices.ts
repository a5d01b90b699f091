import { t } from '../../../common/texts'
import type { VisitTypePriceRecord } from '../SettingsRecord'
import type { ProductPriceCollection } from './ProductPrice'
import { getTimeTypeHourString, TimeType, WEEKDAY_HOLIDAY } from './TimeType'

const rates = [
  'weekday',
  'weekday evening',
  'weekday night',
  'saturday',
  'saturday evening',
  'saturday night',
  'holiday',
  'holiday evening',
  'holiday night',
] as const
type Rate = (typeof rates)[number]

const nameOf = (rate: Rate) => t(`settings.visit types.visit time type ${rate}`)

export const defaultPrices = (): Partial<VisitTypePriceRecord>[] =>
  rates.map((rate) => ({ name: nameOf(rate), price: 0 }))

const SUNDAY = 0
const MONDAY = 1
const SATURDAY = 6

/** Night rates apply until six o'clock the next morning. */
function defaultRate(day: number, hour: number): Rate | null {
  if (day === WEEKDAY_HOLIDAY) {
    if (hour < 0 || hour >= 30) return null
    return hour < 18 ? 'holiday' : hour < 22 ? 'holiday evening' : 'holiday night'
  }
  if (hour < 6) return day === SUNDAY ? 'saturday night' : day === MONDAY ? 'holiday night' : 'weekday night'
  const rate = day === SUNDAY ? 'holiday' : day === SATURDAY ? 'saturday' : 'weekday'
  return hour < 18 ? rate : hour < 22 ? `${rate} evening` : `${rate} night`
}

/** The whole price table: a row for each weekday, and one for holidays that also covers the twelve hours before and after. */
export function defaultTimeTypes(prices: ProductPriceCollection): TimeType[] {
  const cells: TimeType[] = []
  for (let hour = -12; hour < 36; hour++) {
    for (let day = 0; day <= WEEKDAY_HOLIDAY; day++) {
      if (day !== WEEKDAY_HOLIDAY && (hour < 0 || hour > 23)) continue
      const rate = defaultRate(day, hour)
      const cell = new TimeType({ hour: getTimeTypeHourString(hour) })
      cell.setActiveDay(day)
      cell.setPriceId(rate && prices.getCidByName(nameOf(rate)))
      cells.push(cell)
    }
  }
  return cells
}
