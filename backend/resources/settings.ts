import { TIME_MINUTE } from '../../src/common/constants'
import { EPropertyKnowsContract } from '../../src/common/propertyNames'
import {
  countries,
  type CustomFieldModel,
  type InvoiceContactRecord,
  type PropertyRecord,
  type SettingsRecord,
} from '../../src/model/settings/SettingsRecord'
import type { Backend, Call } from '../backend'
import { addressFrom, emptyAddress, withAddressId } from '../address'
import { asFlag, asId, asListOf, asNumber, asOneOf, asText, kept, readFields } from '../fields'
import type { StoredSettings } from '../organisation'
import { illegal, unknown } from '../refusal'
import { admin, all, owners, staff, type Role } from '../roles'
import { translateStartingLists } from '../startingLists'
import { idFrom, text } from '../wire'
import { offsetOf } from '../zone'
import { visitTypeTable } from '../catalogueTables'

/** Can be written, never read. */
const secretProperty = 'PSOPPassword'

/** Opens the activity graphs of all clients: only for users whose screens show them, or set this property. */
const graphProperty = 'orvelaToken'
const graphReaders = [...staff, ...owners]

/** What this back end supports, whatever is stored. */
const ownProperty: PropertyRecord = { name: EPropertyKnowsContract, type: 'text', value: 'true' }
const hidden = [secretProperty, ownProperty.name]

const readable = (properties: PropertyRecord[], role: Role) => [
  ...properties.filter(
    ({ name }) => !hidden.includes(name) && (name !== graphProperty || graphReaders.includes(role)),
  ),
  ownProperty,
]

/** The settings as a user of this role gets them. */
export function readableSettings({ organisation, store, now }: Backend, role: Role): SettingsRecord {
  const { createdAt: _, properties, ...record } = organisation.record
  return {
    ...record,
    timeZoneOffset: offsetOf(now(), record.timezone) / TIME_MINUTE,
    visitTypes: visitTypeTable(store)
      .all()
      .map(({ id, identifier, nameFI, nameEN, vat, prices, removed = false }) => {
        const names = { identifier: identifier ?? '', nameFI: nameFI ?? '', nameEN: nameEN ?? '' }
        return { id, ...names, vat, price: prices[0]?.price ?? null, removed }
      }),
    properties: readable(properties, role),
  }
}

export const emptySettings = (createdAt: number): Omit<StoredSettings, 'id'> => ({
  customerName: '',
  country: 'IE',
  timezone: 'Europe/Dublin',
  companyAddress: emptyAddress(),
  features: { sleepIn: false },
  importInterfaces: { cibit: false, mhc: false, tvelho: false },
  draggingResolutionMin: 5,
  disableNurseSchedule: false,
  incidentReports: false,
  enableOptimization: false,
  optimizerUrl: '',
  defaultOptimizerProfile: '',
  intercomId: '',
  formsOfService: [],
  clientCustom1Model: [],
  nurseCustom1Model: [],
  properties: [],
  createdAt,
})

export function timezoneFrom(value: unknown) {
  const zone = asText(value)
  try {
    new Intl.DateTimeFormat('en-GB', { timeZone: zone })
  } catch {
    throw illegal(`"${zone}" is no time zone`)
  }
  return zone
}

/** Properties that aren't sent keep their values. */
function propertiesFrom(value: unknown, stored: PropertyRecord[]) {
  const properties = new Map(stored.map((property) => [property.name, property]))
  const read = (entry: unknown) =>
    readFields(
      entry,
      { name: '', type: '', value: '' },
      {
        name: asText,
        type: asText,
        value: (written) => text(written, 1_000_000),
      },
    )
  for (const property of asListOf(read)(value)) {
    if (!property.name) throw illegal('A property needs a name')
    properties.set(property.name, property)
  }
  return [...properties.values()]
}

export function settings(backend: Backend) {
  const { route, store, organisation, people, clients, now } = backend
  const writers: Role[] = [...admin, 'ROLE_SYSTEM_ADMIN']

  const customModelFrom = asListOf((entry) =>
    readFields<CustomFieldModel>(
      entry,
      { key: '', locale: 'en-US', c1: '', c2: '', c3: '', t1: '', required: false, uiPlacement: '' },
      {
        key: asText,
        locale: asOneOf('en-US', 'fi-FI', 'en-IE'),
        c1: asText,
        c2: asText,
        c3: asText,
        t1: asText,
        required: asFlag,
        uiPlacement: asText,
      },
    ),
  )

  const formsFrom = asListOf((entry) => {
    const form = readFields<Omit<InvoiceContactRecord, 'id'> & { id: number | null }>(
      entry,
      { id: null, identifier: '', nameFI: '', nameEN: '', removed: false },
      { id: asId, identifier: asText, nameFI: asText, nameEN: asText, removed: asFlag },
    )
    return { ...form, id: form.id ?? store.nextId('formOfService') }
  })

  /** Stored days are midnight or noon in the time zone, so another time zone would move them. */
  const isInUse = () => clients.table.count > 0 || people.withRole('ROLE_CARER').length > 0

  const save = ({ body, person }: Pick<Call, 'body' | 'person'>) => {
    const stored = organisation.exists ? organisation.record : emptySettings(now())
    const changed = readFields<Omit<StoredSettings, 'id'>>(body, stored, {
      customerName: asText,
      country: asOneOf(...countries),
      timezone: timezoneFrom,
      companyAddress: (value, old) => withAddressId(addressFrom(value, old), store),
      features: (value, old) => readFields(value, old, { sleepIn: asFlag }),
      importInterfaces: (value, old) =>
        readFields(value, old, { cibit: asFlag, mhc: asFlag, tvelho: asFlag }),
      draggingResolutionMin: (value) => asNumber(value) ?? 5,
      disableNurseSchedule: asFlag,
      incidentReports: asFlag,
      enableOptimization: asFlag,
      optimizerUrl: asText,
      defaultOptimizerProfile: asText,
      intercomId: asText,
      formsOfService: formsFrom,
      clientCustom1Model: customModelFrom,
      nurseCustom1Model: customModelFrom,
      properties: propertiesFrom,
      createdAt: kept,
    })
    const isMoved = changed.country !== stored.country || changed.timezone !== stored.timezone
    if (isMoved && isInUse()) throw illegal('Country and time zone stay once there are clients or carers')
    if (changed.country !== stored.country) translateStartingLists(store, changed.country)
    organisation.save(changed)
    return readableSettings(backend, person.role)
  }

  const check = (id: string | undefined) => {
    if (!organisation.exists || idFrom(id) !== organisation.record.id)
      throw unknown(2000, 'There are no such settings')
  }

  route('GET', 'settings/:id', all, ({ params, person }) => {
    check(params.id)
    return readableSettings(backend, person.role)
  })
  route('PUT', 'settings/:id', writers, (call) => {
    check(call.params.id)
    return save(call)
  })
  route('POST', 'settings', writers, save)
  route('GET', 'settings/properties/:id', all, ({ params, person }) => {
    check(params.id)
    return readable(organisation.record.properties, person.role)
  })
  route('PUT', 'settings/properties/:id', writers, ({ params, body, person }) => {
    check(params.id)
    return save({ body: { properties: body }, person }).properties
  })
}
