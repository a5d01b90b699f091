import { TIME_DAY, TIME_HOUR } from '../../src/common/constants'
import type {
  IngredientRecord,
  MedicationRecord,
  MedicineSlot,
} from '../../src/model/medicine/MedicineRecord'
import { medicationFormTable } from '../catalogueTables'
import type { StoredMedicine } from '../clients'
import { emptyMedicine } from '../resources/medicines'
import { MedicationRegister } from '../resources/medicationRegister'
import { demoClients } from './clientList'
import { type Demo, chance } from './Demo'
import { localTime } from '../zone'

const slots: MedicineSlot[] = ['morning', 'am', 'pm', 'evening', 'night']

/** The time of day to which a visit's medicines belong. */
export function slotAt(time: number): MedicineSlot {
  const hour = time / TIME_HOUR
  if (hour < 4 || hour >= 20.5) return 'night'
  return hour < 9 ? 'morning' : hour < 12 ? 'am' : hour < 16.5 ? 'pm' : 'evening'
}

type Entry = [english: string, finnish: string, strength: number, unit: string, form: number]

/** Dosage forms by id: 1 tablet, 2 capsule, 3 oral solution, 4 eye drops, 5 injection, 6 cream. */
const register: Entry[] = [
  ['Paracetamol', 'Parasetamoli', 500, 'mg', 1],
  ['Amlodipine', 'Amlodipiini', 5, 'mg', 1],
  ['Bisoprolol', 'Bisoprololi', 2.5, 'mg', 1],
  ['Warfarin', 'Varfariini', 3, 'mg', 1],
  ['Metformin', 'Metformiini', 500, 'mg', 1],
  ['Insulin glargine', 'Glargininsuliini', 100, 'IU', 5],
  ['Insulin aspart', 'Aspartinsuliini', 100, 'IU', 5],
  ['Levothyroxine', 'Levotyroksiini', 100, 'µg', 1],
  ['Furosemide', 'Furosemidi', 40, 'mg', 1],
  ['Ramipril', 'Ramipriili', 5, 'mg', 1],
  ['Simvastatin', 'Simvastatiini', 20, 'mg', 1],
  ['Omeprazole', 'Omepratsoli', 20, 'mg', 2],
  ['Donepezil', 'Donepetsiili', 10, 'mg', 1],
  ['Mirtazapine', 'Mirtatsapiini', 15, 'mg', 1],
  ['Sertraline', 'Sertraliini', 50, 'mg', 1],
  ['Zopiclone', 'Tsopikloni', 7.5, 'mg', 1],
  ['Lactulose', 'Laktuloosi', 670, 'mg/ml', 3],
  ['Timolol', 'Timololi', 5, 'mg/ml', 4],
  ['Vitamin D', 'D-vitamiini', 20, 'µg', 1],
  ['Vitamin B12', 'B12-vitamiini', 1, 'mg', 5],
  ['Alendronic acid', 'Alendronihappo', 70, 'mg', 1],
  ['Hydrocortisone', 'Hydrokortisoni', 10, 'mg/g', 6],
  ['Ibuprofen', 'Ibuprofeeni', 400, 'mg', 1],
  ['Codeine', 'Kodeiini', 30, 'mg', 1],
  ['Test entry', 'Testimerkintä', 1, 'mg', 1],
]
const id = (english: string) => register.findIndex(([name]) => name === english) + 1

function entryOf(demo: Demo, [english, finnish, strength, unit, form]: Entry): MedicationRecord {
  const name = demo.say(english, finnish)
  const value = demo.written(strength)
  const ingredient: IngredientRecord = {
    id: 1,
    isActive: true,
    text: { div: name },
    strength: { numerator: { value, unit }, denominator: { value: 1, unit: demo.say('dose', 'annos') } },
    meta: { versionId: 1, lastUpdated: null, createdUser: '' },
  }
  return {
    id: null,
    form,
    text: { div: name },
    strength: `${value} ${unit}`,
    ingredient: [ingredient],
    meta: { versionId: 0, lastUpdated: 0, createdUser: null },
    status: 'ACTIVE',
  }
}

export function addMedicationRegister(demo: Demo) {
  const { store, now } = demo.backend
  const medications = new MedicationRegister(store, now)
  const admin = demo.account('admin').id
  for (const entry of register) medications.save(entryOf(demo, entry), admin)
  const change = (english: string, changes: Partial<MedicationRecord>) =>
    medications.save({ ...medications.entries.get(id(english))!, ...changes }, admin)
  change('Warfarin', { strength: '3 mg, scored' })
  change('Warfarin', { strength: demo.say('3 mg, blue', '3 mg, sininen') })
  change('Codeine', { status: 'INACTIVE' })
  change('Test entry', { status: 'ENTERED_IN_ERROR' })
}

type Dose = Partial<Record<MedicineSlot, number>>

/** Ordinary medicines by the time of day at which they are taken. Each client gets some for the times of their visits. */
const usual: Record<MedicineSlot, string[]> = {
  morning: ['Amlodipine', 'Bisoprolol', 'Vitamin D', 'Furosemide', 'Levothyroxine', 'Omeprazole'],
  am: ['Ramipril', 'Vitamin D', 'Metformin', 'Omeprazole', 'Bisoprolol'],
  pm: ['Paracetamol', 'Lactulose'],
  evening: ['Simvastatin', 'Metformin', 'Donepezil', 'Timolol'],
  night: ['Mirtazapine', 'Zopiclone'],
}

/** Advice for some medicines, in addition to the doses. */
const advice: Record<string, [english: string, finnish: string]> = {
  Metformin: ['With food', 'Ruoan kanssa'],
  Levothyroxine: ['On an empty stomach', 'Tyhjään vatsaan'],
  Omeprazole: ['Before eating', 'Ennen ruokailua'],
  Timolol: ['In both eyes', 'Kumpaankin silmään'],
}

export function addMedicines(demo: Demo) {
  const { clients, store, now } = demo.backend
  const medications = new MedicationRegister(store, now)
  const forms = medicationFormTable(store)
  const utcDay = (day: number) => day * TIME_DAY

  const add = (client: number, english: string, dose: Dose, more: Partial<StoredMedicine> = {}) => {
    const entry = medications.entries.get(id(english))!
    clients.medicines.insert({
      ...emptyMedicine,
      client_id: client,
      name: entry.text.div,
      strength: entry.strength,
      started: utcDay(demo.today - 120 - client),
      dosageInstructions: advice[english] ? demo.say(...advice[english]) : '',
      ...dose,
      medicationId: entry.id,
      medicationVersionId: entry.meta.versionId,
      // A medicine without a regular time isn't taken daily.
      rate: Object.keys(dose).length ? 'Daily' : null,
      medicationForm: forms.get(entry.form) ?? null,
      ingredient: entry.ingredient,
      ...more,
    })
  }

  // The client with data in every field.
  add(1, 'Amlodipine', { morning: 1 })
  add(
    1,
    'Warfarin',
    { evening: 1.25 },
    { additionalInfo: demo.say('Dose by the latest INR', 'Annos INR-arvon mukaan') },
  )
  add(1, 'Furosemide', { morning: 0.5, pm: 0.25 })
  add(1, 'Simvastatin', { night: 1 })
  add(
    1,
    'Paracetamol',
    {},
    {
      optional: true,
      dosageInstructions: demo.say('1 to 2 at a time, up to 6 a day', '1-2, enintään 6 päivässä'),
    },
  )
  add(
    1,
    'Hydrocortisone',
    {},
    {
      separateInstructions: true,
      dosageInstructions: '',
      additionalInfo: demo.say('A thin layer on the left elbow', 'Ohuelti vasempaan kyynärpäähän'),
    },
  )
  add(1, 'Omeprazole', { morning: 1 }, { ended: utcDay(demo.today - 1) })
  add(1, 'Vitamin D', { morning: 1 }, { started: utcDay(demo.today + 1) })
  add(
    1,
    'Alendronic acid',
    { morning: 1 },
    {
      rate: 'Weekly',
      weeklyRules: { time: 'morning', weeklyTimes: { monday: 1 } },
      started: utcDay(demo.today - 20),
      separateInstructions: true,
      dosageInstructions: demo.say('Half an hour before breakfast', 'Puoli tuntia ennen aamiaista'),
    },
  )

  // Insulin at each of the four visits.
  add(6, 'Insulin aspart', { morning: 6, am: 4, evening: 6 })
  add(6, 'Insulin glargine', { night: 18 })
  add(
    6,
    'Vitamin B12',
    {},
    {
      rate: 'Every x',
      interval: 3,
      intervalType: 'MONTH',
      separateInstructions: true,
      additionalInfo: demo.say('Given by the nurse', 'Sairaanhoitaja antaa'),
    },
  )

  for (const [place, { series }] of demoClients.entries()) {
    const client = place + 1
    if ([1, 3, 5, 6, 22, 24].includes(client)) continue
    const times = series.filter(({ services }) => services.includes(4)).map(({ at }) => slotOf(demo, at))
    for (const slot of new Set(times)) {
      const names = usual[slot]
      const first = Math.floor(chance(client, slots.indexOf(slot)) * names.length)
      const count = Math.min(
        names.length,
        new Set(times).size === 1 || slot === 'morning' || slot === 'am' ? 3 : 1,
      )
      for (let step = 0; step < count; step++)
        add(client, names[(first + step) % names.length]!, { [slot]: 1 })
    }
    if (client % 4 === 1) add(client, 'Paracetamol', {}, { optional: true, dosageInstructions: '1 x 1-3' })
  }
}

const slotOf = (demo: Demo, clock: string) => slotAt(localTime(demo.at(demo.today, clock), demo.zone).time)
