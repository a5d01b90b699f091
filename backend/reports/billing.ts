import { getCountedMinutes, splitByPrice, type LocalClock, type PriceTable } from '../../src/common/billing'
import { dayColumns, type VisitTypeRecord } from '../../src/model/settings/SettingsRecord'
import type { Backend } from '../backend'
import { holidayTable, visitTypeTable } from '../catalogueTables'
import { publicHolidays } from '../resources/holidays'
import { dayOf, localTime } from '../zone'
import type { Share } from './shares'

/** A visit type with its price table. */
interface Product {
  record: VisitTypeRecord
  table: PriceTable<number>
}

/** The cells of a price table by row and hour. Of two for the same hour, the first one counts. */
function cellsOf({ timeTypes }: VisitTypeRecord) {
  const cells = new Map<string, number | null>()
  for (const cell of timeTypes) {
    for (const [row, column] of dayColumns.entries()) {
      const name = `${row}/${cell.hour}`
      if (cell[column] && !cells.has(name)) cells.set(name, cell.priceId ?? null)
    }
  }
  return cells
}

/** Works out billed time and prices by the organisation's settings, holidays and clock. */
export function makeBilling(backend: Backend) {
  const { store, organisation } = backend
  const { zone, record } = organisation
  publicHolidays(backend, record.country)
  const holidays = new Set(
    holidayTable(store)
      .where('country = ?', record.country)
      .filter(({ removed }) => !removed)
      .map(({ date }) => dayOf(Number(date), zone)),
  )
  const clock: LocalClock = (instant) => localTime(instant, zone)
  const products = new Map<number, Product>()
  for (const product of visitTypeTable(store).all()) {
    const cells = cellsOf(product)
    const table: PriceTable<number> = {
      clock,
      isHoliday: (day) => holidays.has(day),
      priceAt: (row, hour) => cells.get(`${row}/${hour}`) ?? null,
    }
    products.set(product.id, { record: product, table })
  }
  const usesReportedTime = organisation.isOn('visitsUseActualTimeAsBilled')
  const productOf = ({ visitTypeId }: Share) => (visitTypeId === null ? undefined : products.get(visitTypeId))

  return {
    /** The minutes that count for pay and bills. */
    minutesOf: (share: Share) =>
      getCountedMinutes(share, {
        roundingMethod: productOf(share)?.record.roundingMethod,
        usesReportedTime,
      }),

    /** The same minutes, split by rate. */
    partsOf(share: Share, minutes: number) {
      const product = productOf(share)
      if (!product) return [{ price: null, minutes }]
      const { record, table } = product
      const { splitTimeGroups: isSplit } = record
      // A single rate stays that of the planned hour: carers often begin a few minutes before it.
      const start = (isSplit && usesReportedTime && share.actualStartTime) || share.plannedStartTime
      return splitByPrice(start, minutes, isSplit, table)
    },

    /** A rate's price per hour, and its tax. */
    rateOf(visitTypeId: number | null, priceId: number | null) {
      const visitType = visitTypeId === null ? undefined : products.get(visitTypeId)?.record
      const price = visitType?.prices.find(({ id }) => id === priceId)
      return { name: price?.name ?? null, price: price?.price ?? 0, vatPercentage: visitType?.vat ?? 0 }
    },
  }
}

export type Billing = ReturnType<typeof makeBilling>
