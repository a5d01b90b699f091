import { holdsWords } from '../../src/common/search'
import {
  serviceElementUiTypes,
  type ServiceElementRecord,
  type ServiceRecord,
} from '../../src/model/service/ServiceRecord'
import type { Backend } from '../backend'
import { asFlag, asListOf, asNumber, asOneOf, asText, kept, readFields } from '../fields'
import { illegal, unknown } from '../refusal'
import { admin, all, type Role } from '../roles'
import { idFrom, idsFrom } from '../wire'
import { serviceTable, type Kept } from '../catalogueTables'

const emptyElement: ServiceElementRecord = {
  id: null,
  uiLabelFI: null,
  uiLabelEN: null,
  uiType: 'CHECKBOX',
  minValue: null,
  maxValue: null,
  defaultValue: null,
  unit: null,
  decimalAmount: 0,
  elementPriority: 0,
  removed: false,
}

const writers: Role[] = [...admin, 'ROLE_SYSTEM_ADMIN']

/** A number or a list of words, kept as written. */
const asParameter = (value: unknown) =>
  typeof value === 'number' || typeof value === 'string' ? value : null
const asName = (value: unknown) => (value === null ? null : asText(value))
const asCount = (value: unknown) => asNumber(value) ?? 0
/** Pages can only show numbers with 0 to 10 decimals. */
function asDecimals(value: unknown) {
  const count = asCount(value)
  if (!Number.isInteger(count) || count < 0 || count > 10)
    throw illegal(`"${count}" is no number of decimals`)
  return count
}

export function services({ route, store }: Backend) {
  const table = serviceTable(store)

  const find = (id: string | undefined) => {
    const service = table.get(idFrom(id))
    if (!service) throw unknown(2000, 'There is no such service')
    return service
  }

  /**
   * Element ids are unique across all services, so an element that this service doesn't have gets a new one. Phones may
   * send values of an old element for days: a stored one keeps its type, and is hidden when it is removed.
   */
  const elements = (value: unknown, stored: ServiceElementRecord[] = []) => {
    const sent = asListOf((entry) => {
      const known = stored.find(({ id }) => id === idFrom((entry as ServiceElementRecord | null)?.id))
      const element = readFields(entry, known ?? emptyElement, {
        uiLabelFI: asName,
        uiLabelEN: asName,
        uiType: known ? kept : asOneOf(...serviceElementUiTypes),
        minValue: asParameter,
        maxValue: asParameter,
        defaultValue: asParameter,
        unit: asName,
        decimalAmount: asDecimals,
        elementPriority: asCount,
        removed: asFlag,
        id: kept,
      })
      return { ...element, id: known?.id ?? store.nextId('serviceElement') }
    })(value)
    const missing = stored.filter(({ id }) => !sent.some((element) => element.id === id))
    return [...sent, ...missing.map((element) => ({ ...element, removed: true }))]
  }

  function read<T extends ServiceRecord>(body: unknown, stored: T): T {
    const readers = {
      category: asText,
      nameFI: asName,
      nameEN: asName,
      serviceElements: elements,
      id: kept,
      hasImage: kept,
      removed: kept,
    }
    const service = readFields<ServiceRecord>(body, stored, readers) as T
    if (!service.nameFI && !service.nameEN) throw illegal('A service needs a name')
    return service
  }

  route('GET', 'services', all, ({ query }) => {
    const language = (['nameFI', 'nameEN'] as const).find((name) => query[name] !== undefined)
    // Old records also show deleted services.
    if (!language) return table.all()
    const isFound = holdsWords(query[language]!)
    const excluded = idsFrom(query.x)
    return table
      .all()
      .filter((service) => !service.removed && !excluded.includes(service.id) && isFound(service[language]))
      .map(({ id, nameFI, nameEN, hasImage }) => ({ id, nameFI, nameEN, hasImage }))
  })
  route('GET', 'services/:id', all, ({ params }) => find(params.id))
  route('POST', 'services', writers, ({ body }) =>
    table.insert({
      ...read(body, {
        id: null,
        category: 'GENERAL',
        nameFI: null,
        nameEN: null,
        hasImage: false,
        serviceElements: [],
      }),
      id: null,
    }),
  )
  route('PUT', 'services/:id', writers, ({ body, params }) =>
    table.update(read<Kept<ServiceRecord>>(body, find(params.id))),
  )
  route('DELETE', 'services/:id', writers, ({ params }) => {
    table.update({ ...find(params.id), removed: true })
  })
}
