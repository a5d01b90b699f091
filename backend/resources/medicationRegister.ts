import { now } from '../../src/common/clock'
import {
  medicationStatuses,
  type IngredientRecord,
  type MedicationRecord,
  type Quantity,
} from '../../src/model/medicine/MedicineRecord'
import type { Backend, Person } from '../backend'
import { asFlag, asId, asListOf, asOneOf, asPart, asText, readOpen } from '../fields'
import { illegal, unknown } from '../refusal'
import { admin, staff } from '../roles'
import type { Store } from '../store'
import { idFrom, text } from '../wire'

type Entry = MedicationRecord & { id: number }

/** The medicine register: each entry as it is now, and all versions that it has had. */
export class MedicationRegister {
  readonly entries
  readonly #versions
  readonly #now: () => number

  constructor(store: Store, now: () => number) {
    this.#now = now
    this.entries = store.table<Entry>('medications')
    this.#versions = store.table<{ id: number; entry: Entry }>('medication_versions', {
      medication: ({ entry }) => entry.id,
      version: ({ entry }) => entry.meta.versionId,
    })
  }

  version(id: number | null, version: number | null) {
    return this.#versions.where('medication = ? and version = ?', id, version)[0]?.entry
  }

  /** Saves a new version; medicines that were made from an older one keep that one. */
  save(entry: MedicationRecord, createdUser: number) {
    const meta = { versionId: entry.meta.versionId + 1, lastUpdated: this.#now(), createdUser }
    const next = { ...entry, meta }
    const stored = entry.id === null ? this.entries.insert(next) : this.entries.update(next as Entry)
    this.#versions.insert({ entry: stored })
    return stored
  }
}

const newEntry: MedicationRecord = {
  id: null,
  form: null,
  text: { div: '' },
  strength: '',
  ingredient: [],
  meta: { versionId: 0, lastUpdated: 0, createdUser: null },
  status: 'ACTIVE',
}

/** A number or a text, as it was typed. */
const asTyped = (value: unknown) => (typeof value === 'number' || value === null ? value : asText(value))

const noQuantity: Quantity = { value: null, unit: null }
const asQuantity = asPart(noQuantity, {
  value: asTyped,
  unit: (value) => (value === null ? null : asText(value)),
})
const noStrength: IngredientRecord['strength'] = { numerator: noQuantity, denominator: noQuantity }

const asIngredient = (entry: unknown) =>
  readOpen<IngredientRecord>(
    entry,
    { isActive: false, text: { div: '' }, strength: noStrength },
    {
      id: asTyped,
      isActive: asFlag,
      text: asPart({ div: '' }, { div: asText }),
      strength: asPart(noStrength, { numerator: asQuantity, denominator: asQuantity }),
    },
  )

export const asIngredients = (value: unknown) => {
  const list = asListOf(asIngredient)(value)
  // An id that no ingredient has ever had: an open page would take the new ingredient for a removed one.
  let last = Math.max(now(), ...list.map(({ id }) => Number(id) || 0))
  return list.map((ingredient) => ({ ...ingredient, id: ingredient.id ?? ++last }))
}

function readEntry(body: unknown, stored: MedicationRecord): MedicationRecord {
  const entry = {
    ...readOpen<MedicationRecord>(body, stored, {
      form: asId,
      text: (value) => ({ div: text((value as MedicationRecord['text'] | null)?.div).trim() }),
      strength: asText,
      ingredient: asIngredients,
      status: asOneOf(...medicationStatuses),
    }),
    id: stored.id,
    meta: stored.meta,
  }
  if (!entry.text.div) throw illegal('A medicine needs its name')
  return entry
}

export function medicationRegister({ route, store }: Backend) {
  const register = new MedicationRegister(store, now)
  const found = <T>(entry: T | undefined) => {
    if (!entry) throw unknown(2000, 'The register has no such entry')
    return entry
  }
  const save = (body: unknown, stored: MedicationRecord, person: Person) => ({
    result: register.save(readEntry(body, stored), person.id),
  })

  route('GET', 'api/v1/Medication', staff, () => ({ results: register.entries.all() }))
  route('GET', 'api/v1/Medication/:id', staff, ({ params }) => ({
    result: found(register.entries.get(idFrom(params.id))),
  }))
  route('GET', 'api/v1/Medication/:id/_history/:version', staff, ({ params }) => ({
    result: found(register.version(idFrom(params.id), idFrom(params.version))),
  }))
  route('POST', 'api/v1/Medication', admin, ({ body, person }) => save(body, newEntry, person))
  route('PUT', 'api/v1/Medication/:id', admin, ({ params, body, person }) =>
    save(body, found(register.entries.get(idFrom(params.id))), person),
  )
}
