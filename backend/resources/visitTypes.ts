import type {
  DayColumn,
  VisitTimeTypeRecord,
  VisitTypePriceRecord,
  VisitTypeRecord,
} from '../../src/model/settings/SettingsRecord'
import type { Backend } from '../backend'
import { asFlag, asId, asListOf, asNumber, asText, kept, readFields } from '../fields'
import { illegal, unknown } from '../refusal'
import { admin, all } from '../roles'
import { idFrom, recordFrom } from '../wire'
import { visitTypeTable, type Kept } from '../catalogueTables'

const roundings = [1, 5, 15, 30, 60]

const emptyVisitType = (): Omit<VisitTypeRecord, 'id'> => ({
  identifier: '',
  integrationInfo: { PSOPOsatunnus: null },
  nameFI: '',
  nameEN: '',
  vat: null,
  roundingMethod: 1,
  splitTimeGroups: false,
  prices: [],
  timeTypes: [],
})

const days: Record<DayColumn, false> = {
  isSunday: false,
  isMonday: false,
  isTuesday: false,
  isWednesday: false,
  isThursday: false,
  isFriday: false,
  isSaturday: false,
  isHoliday: false,
}

export function visitTypes({ route, store }: Backend) {
  const table = visitTypeTable(store)

  const find = (id: string | undefined) => {
    const visitType = table.get(idFrom(id))
    if (!visitType) throw unknown(2000, 'There is no such visit type')
    return visitType
  }

  /** Gives new prices ids, and puts those into the cells that refer to the prices by `priceUIID`. */
  function withIds(visitType: Kept<VisitTypeRecord>): Kept<VisitTypeRecord> {
    const ids = new Map<string, number>()
    const prices = visitType.prices.map(({ UIID, ...price }) => {
      const id = price.id ?? store.nextId('price')
      if (UIID) ids.set(UIID, id)
      return { ...price, id, productId: visitType.id }
    })
    const timeTypes = visitType.timeTypes.map(({ priceUIID, ...cell }) => {
      const priceId = cell.priceId ?? (priceUIID ? (ids.get(priceUIID) ?? null) : null)
      if (priceId !== null && !prices.some(({ id }) => id === priceId)) throw illegal('A price is unknown')
      return { ...cell, id: cell.id ?? store.nextId('timeType'), visitTypeId: visitType.id, priceId }
    })
    return { ...visitType, prices, timeTypes }
  }

  const price = asListOf((entry) =>
    readFields<VisitTypePriceRecord>(
      entry,
      { id: null, productId: null, name: '', price: null, color: '' },
      { id: asId, UIID: asText, productId: asId, name: asText, price: asNumber, color: asText },
    ),
  )
  const dayReaders = Object.fromEntries(Object.keys(days).map((day) => [day, asFlag])) as Record<
    DayColumn,
    typeof asFlag
  >
  const cell = asListOf((entry) => {
    const read = readFields<VisitTimeTypeRecord>(
      entry,
      { ...days, id: null, visitTypeId: null, hour: '', priceId: null },
      { ...dayReaders, id: asId, hour: asText, priceId: asId, priceUIID: asText, visitTypeId: kept },
    )
    if (Object.keys(days).filter((day) => read[day as DayColumn]).length !== 1)
      throw illegal('A price needs one day')
    if (!/^-?\d\d:00:00$/.test(read.hour)) throw illegal(`"${read.hour}" is no hour`)
    return read
  })

  function read(body: unknown, stored: Kept<VisitTypeRecord>) {
    const visitType = readFields(recordFrom<{ visitType: unknown }>(body).visitType, stored, {
      identifier: asText,
      integrationInfo: (value) => {
        const identifier = (value as VisitTypeRecord['integrationInfo'])?.PSOPOsatunnus
        return { PSOPOsatunnus: identifier == null ? null : asText(identifier) }
      },
      nameFI: asText,
      nameEN: asText,
      vat: asNumber,
      roundingMethod: asNumber,
      splitTimeGroups: asFlag,
      removed: asFlag,
      prices: price,
      timeTypes: cell,
      id: kept,
    })
    if (!visitType.nameFI && !visitType.nameEN) throw illegal('A visit type needs a name')
    if (!roundings.includes(visitType.roundingMethod ?? 1)) throw illegal('The rounding is unknown')
    return visitType
  }

  route('GET', 'api/v1/visitType', all, () => ({ visitTypes: table.all() }))
  route('GET', 'api/v1/visitType/:id', all, ({ params }) => ({ visitType: find(params.id) }))
  route('POST', 'api/v1/visitType', admin, ({ body }) => {
    const visitType = read(body, emptyVisitType() as Kept<VisitTypeRecord>)
    return { visitType: table.update(withIds(table.insert({ ...visitType, id: null }))) }
  })
  route('PUT', 'api/v1/visitType/:id', admin, ({ body, params }) => ({
    visitType: table.update(withIds(read(body, find(params.id)))),
  }))
  route('DELETE', 'api/v1/visitType/:id', admin, ({ params }) => {
    table.update({ ...find(params.id), removed: true })
  })
}
