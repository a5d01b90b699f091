import { holdsWords } from '../../src/common/search'
import type { NamedAddressRecord } from '../../src/model/address/AddressRecord'
import type { MedicationFormRecord } from '../../src/model/settings/SettingsRecord'
import { emptyAddress, namedAddressFrom } from '../address'
import type { Backend } from '../backend'
import { asFlag, asText, kept, readFields } from '../fields'
import { illegal, unknown } from '../refusal'
import { admin, all } from '../roles'
import type { Stored, Table } from '../store'
import { idFrom, idsFrom, recordFrom } from '../wire'
import {
  certificationTable,
  dayStartPlaceTable,
  medicationFormTable,
  reasonCodeTable,
  visitPlaceTable,
  type Kept,
} from '../catalogueTables'

interface Catalogue<T extends Stored> {
  path: string
  table: Table<T>
  /** A new entry, before the body is read into it. */
  empty: () => Omit<T, 'id'>
  read: (body: unknown, stored: T) => T
  remove?: (entry: T) => T
}

/** Reads the names of an entry, by language. */
export function translationsFrom(value: unknown) {
  const translations: MedicationFormRecord['translations'] = {}
  for (const [language, entry] of Object.entries(recordFrom(value ?? {})))
    translations[language] = { value: asText((entry as { value?: unknown } | null)?.value) }
  return translations
}

/** The lists from which people choose. */
export function catalogues({ route, store, now }: Backend) {
  /** Adds the routes that change a catalogue. A deleted entry is only marked, since old records refer to it. */
  function editable<T extends Stored>({ path, table, empty, read, remove }: Catalogue<T>) {
    const find = (id: string | undefined) => {
      const entry = table.get(idFrom(id))
      if (!entry) throw unknown(2000, 'There is no such entry')
      return entry
    }
    route('POST', path, admin, ({ body }) => table.insert({ ...read(body, empty() as T), id: null }))
    route('PUT', `${path}/:id`, admin, ({ body, params }) => {
      const stored = find(params.id)
      return table.update({ ...read(body, stored), id: stored.id })
    })
    route('DELETE', `${path}/:id`, admin, ({ params }) => {
      const stored = find(params.id)
      table.update(remove ? remove(stored) : { ...stored, removed: true })
    })
    return find
  }

  const live = <T extends object>(entries: Kept<T>[]) =>
    entries.filter(({ removed }) => !removed).map(({ removed: _, ...entry }) => entry)

  const certifications = certificationTable(store)
  const findCertification = editable({
    path: 'certifications',
    table: certifications,
    empty: () => ({ name: '', isDeleted: false }),
    read: (body, stored) => {
      const certification = readFields(body, stored, {
        id: kept,
        name: asText,
        isDeleted: asFlag,
        removed: kept,
      })
      if (!certification.name?.trim()) throw illegal('A certification needs a name')
      return certification
    },
    remove: (certification) => ({ ...certification, isDeleted: true }),
  })
  route('GET', 'certifications', all, () => certifications.all())
  route('GET', 'certifications/:id', all, ({ params }) => findCertification(params.id))
  route('GET', 'certifications/active', all, ({ query }) => {
    const excluded = idsFrom(query.x)
    const isFound = holdsWords(query.name ?? '')
    return certifications
      .all()
      .filter(({ id, name, isDeleted }) => !isDeleted && !excluded.includes(id) && isFound(name))
  })

  for (const [path, table] of [
    ['api/v1/addresses/visitAlternativeLocations', visitPlaceTable(store)],
    ['api/v1/addresses/carerDayStartLocations', dayStartPlaceTable(store)],
  ] as const) {
    editable<Kept<NamedAddressRecord>>({
      path,
      table,
      empty: () => ({ ...emptyAddress(), nameFI: '', nameEN: '' }),
      read: (body, stored) => {
        const place = namedAddressFrom(body, stored)
        if (!place.nameFI && !place.nameEN) throw illegal('A place needs a name')
        return place
      },
    })
    route('GET', path, all, () => table.all())
  }

  const forms = medicationFormTable(store)
  editable({
    path: 'api/v1/Medication/form',
    table: forms,
    empty: () => ({ form: '', translations: {} }),
    read: (body, stored) =>
      readFields(body, stored, { id: kept, form: asText, translations: translationsFrom, removed: kept }),
  })
  route('GET', 'api/v1/Medication/form', all, () => ({ results: live(forms.all()) }))

  const codes = reasonCodeTable(store)
  const today = () => new Date(now()).toISOString()
  editable({
    path: 'api/v1/Medication/medicine-administration-reason-codes',
    table: codes,
    empty: () => ({
      code: '',
      description: '',
      createdAt: today(),
      updatedAt: today(),
      deletedAt: null,
      tenantId: 1,
    }),
    read: (body, stored) => {
      const reason = readFields(
        body,
        { ...stored, updatedAt: today() },
        {
          id: kept,
          code: asText,
          description: asText,
          createdAt: kept,
          updatedAt: kept,
          deletedAt: kept,
          tenantId: kept,
          removed: kept,
        },
      )
      if (!reason.code.trim()) throw illegal('A reason needs a code')
      return reason
    },
    remove: (reason) => ({ ...reason, deletedAt: today() }),
  })
  route('GET', 'api/v1/Medication/medicine-administration-reason-codes', all, ({ query }) =>
    codes.all().filter(({ deletedAt }) => !deletedAt || query.includeDeleted === 'true'),
  )
}
