import {
  medicineRates,
  medicineSlots,
  type MedicineRecord,
  type WeeklyRule,
} from '../../src/model/medicine/MedicineRecord'
import type { Backend, Call } from '../backend'
import type { StoredMedicine } from '../clients'
import { asFlag, asId, asListOf, asNumber, asOneOf, asOptional, asText, readOpen, readSome } from '../fields'
import { illegal, unknown } from '../refusal'
import { all, office } from '../roles'
import { dayFrom, idFrom, recordFrom, text, utcMidnightOf } from '../wire'
import { translationsFrom } from './catalogues'
import { asIngredients, MedicationRegister } from './medicationRegister'
import { MedicinePlans } from './medicinePlans'

export const emptyMedicine: Omit<MedicineRecord, 'client_id'> = {
  id: null,
  name: '',
  strength: '',
  started: null,
  ended: null,
  nextCheck: null,
  optional: false,
  separateInstructions: false,
  dosageInstructions: '',
  additionalInfo: '',
  morning: null,
  am: null,
  pm: null,
  evening: null,
  night: null,
  medicationId: null,
  medicationVersionId: null,
  files: [],
}

const asDate = (value: unknown) => utcMidnightOf(dayFrom(value, 'UTC'))

const largestDose = 1000

/** A dose in steps of a quarter. */
function asDose(value: unknown) {
  const dose = asNumber(value)
  if (dose !== null && (dose < 0 || dose > largestDose || !Number.isInteger(dose * 4)))
    throw illegal(`"${dose}" is no dose`)
  return dose
}

const asRule = (value: unknown): WeeklyRule =>
  readSome<WeeklyRule>(
    value,
    { time: 'morning', weeklyTimes: {} },
    {
      time: asOneOf(...medicineSlots),
      weeklyTimes: (times) =>
        Object.fromEntries(Object.entries(recordFrom(times)).map(([day, dose]) => [day, asDose(dose)])),
    },
  )

/** Some systems send a list of rules. */
const asWeeklyRules = (value: unknown) =>
  Array.isArray(value) ? (asListOf(asRule)(value) as unknown as WeeklyRule) : asRule(value)

type Form = NonNullable<MedicineRecord['medicationForm']>
const asForm = (value: unknown) =>
  readOpen<Form>(value, { translations: {} }, { translations: translationsFrom })

export function medicines({ route, store, clients, now }: Backend) {
  const register = new MedicationRegister(store, now)
  const plans = new MedicinePlans(store, now)

  /** Fields that aren't known here are stored as they are sent. */
  function read(body: unknown, stored: StoredMedicine): StoredMedicine {
    const { deletedAt, ...sent } = recordFrom<StoredMedicine>(body)
    const medicine = {
      ...readOpen<StoredMedicine>(sent, stored, {
        name: asText,
        strength: asText,
        started: asDate,
        ended: asDate,
        nextCheck: asDate,
        optional: asFlag,
        separateInstructions: asFlag,
        dosageInstructions: (value) => text(value, 50),
        additionalInfo: (value) => text(value, 250),
        morning: asDose,
        am: asDose,
        pm: asDose,
        evening: asDose,
        night: asDose,
        medicationId: asId,
        medicationVersionId: asId,
        ingredient: asOptional(asIngredients, null),
        rate: asOptional(asOneOf(...medicineRates), null),
        weeklyRules: asOptional(asWeeklyRules, null),
        interval: asNumber,
        intervalType: asOptional(asOneOf('DAY', 'WEEK', 'MONTH', 'YEAR'), null),
        medicationForm: asOptional(asForm, null),
      }),
      id: stored.id,
      client_id: stored.client_id,
      files: [],
    }
    if (!medicine.name?.trim()) throw illegal('A medicine needs its name')
    const { started, ended } = medicine
    if (started !== null && ended !== null && ended < started)
      throw illegal('The medicine ends before it starts')
    return medicine
  }

  const known = ({ params }: Call) => {
    const medicine = clients.medicines.get(idFrom(params.id))
    if (!medicine || medicine.deletedAt) throw unknown(2000, 'There is no such medicine')
    return medicine
  }

  route('GET', 'api/v1/medicines/medicinesForClient/:clientId', all, ({ params, person }) =>
    clients.medicinesOf(clients.readable(person, idFrom(params.clientId)).id),
  )

  route('GET', 'api/v1/medicines/:id', office, known)

  route('POST', 'api/v1/medicines', office, ({ body }) => {
    const client = clients.known(idFrom(recordFrom<MedicineRecord>(body).client_id))
    // The office's editor only sets doses; with this rate, the phone's list shows them.
    const empty: StoredMedicine = { ...emptyMedicine, id: 0, client_id: client.id, rate: 'Daily deprecated' }
    const medicine = read(body, empty)
    const entry = register.entries.get(medicine.medicationId)
    if (entry?.status !== 'ACTIVE') throw illegal('A new medicine needs an active entry of the register')
    const stored = clients.medicines.insert({ ...medicine, id: null })
    plans.changed(stored.id, null, stored)
    return stored
  })

  route('PUT', 'api/v1/medicines/:id', office, (call) => {
    const before = known(call)
    const medicine = read(call.body, before)
    plans.changed(medicine.id, before, medicine)
    return clients.medicines.update(medicine)
  })

  /** Doses that were given stay with the visits. */
  route('DELETE', 'api/v1/medicines/:id', office, (call) => {
    const medicine = known(call)
    plans.changed(medicine.id, medicine, null)
    clients.medicines.update({ ...medicine, deletedAt: now() })
  })
}
