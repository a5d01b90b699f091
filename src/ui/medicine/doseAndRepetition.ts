import { t } from '../../common/texts'
import { rulesOf } from '../../model/medicine/countOn'
import {
  medicineSlots,
  type MedicineRecord,
  type MedicineSlot,
  type Weekday,
} from '../../model/medicine/MedicineRecord'
import type { SlotLabels } from '../../model/medicine/slotLabels'
import { getCountText } from './dosesOf'

/** The fields of a medicine that say how much of it is taken when. */
type Repeated = Pick<MedicineRecord, MedicineSlot | 'rate' | 'weeklyRules' | 'interval' | 'intervalType'>

const weekdaysArray: Weekday[] = [
  'monday',
  'tuesday',
  'wednesday',
  'thursday',
  'friday',
  'saturday',
  'sunday',
]

const join = (parts: (string | undefined)[]) => parts.filter(Boolean).join(' ')
const capitalize = (text: string) => text.slice(0, 1).toUpperCase() + text.slice(1)

/** The times of each dose, whole doses first. */
function getMedicineValueTimes<K extends string>(
  keys: readonly K[],
  doses: Partial<Record<K, number | null>>,
): [dose: number, keys: K[]][] {
  const groups = new Map<number, K[]>()
  for (const key of keys) {
    const dose = Number(doses[key])
    if (dose) groups.set(dose, [...(groups.get(dose) ?? []), key])
  }
  const place = (dose: number) => (Number.isInteger(dose) ? dose : Number.MAX_VALUE)
  return [...groups].sort(([one], [other]) => place(one) - place(other))
}

/** "1 Daily Morning Evening, 0.5 Daily Night". If there is no dose, only the long word. */
function getTimeOfDayDosageAndRepetition(
  medicine: Repeated,
  labels: SlotLabels,
  longWord = '',
  shortWord = longWord,
) {
  const groups = getMedicineValueTimes(medicineSlots, medicine).map(([dose, slots]) =>
    join([getCountText(dose), shortWord, ...slots.map((slot) => labels[slot])]),
  )
  return groups.join(', ') || longWord
}

/** "1 Mon Thu Evening" */
function getWeekDoseAndRepetition(medicine: Repeated, labels: SlotLabels) {
  const groups = rulesOf(medicine).flatMap(({ time, weeklyTimes }) =>
    getMedicineValueTimes(weekdaysArray, weeklyTimes ?? {}).map(([dose, days]) => {
      const names = days.map((day) =>
        capitalize(t('calendar.weekday_short', { context: (weekdaysArray.indexOf(day) + 1) % 7 })),
      )
      return join([getCountText(dose), ...names, labels[time]])
    }),
  )
  return groups.join(', ') || t('clients.medicines.rates.weekly')
}

/** "1 Morning every 3 days" */
function getEveryXDoseAndRepetition(medicine: Repeated, labels: SlotLabels) {
  const unit = medicine.intervalType ?? 'DAY'
  const interval = medicine.interval ?? 0
  const rate =
    interval > 1
      ? t('clients.medicines.everyXRate', {
          interval,
          intervalType: t(`clients.medicines.breakdowns.${unit}`).toLowerCase(),
        })
      : t(`clients.medicines.breakdownAdverbs.${unit}`).toLowerCase()
  return capitalize(join([getTimeOfDayDosageAndRepetition(medicine, labels), rate]))
}

/** How much of a medicine is taken when. Empty if its record doesn't say how it repeats. */
export function getDoseAndRepetition(medicine: Repeated, labels: SlotLabels) {
  switch (medicine.rate) {
    case 'Other':
      return t('clients.medicines.rates.other')
    case 'Daily':
      return getTimeOfDayDosageAndRepetition(medicine, labels, t('clients.medicines.rates.daily'))
    case 'Every other day':
      return getTimeOfDayDosageAndRepetition(
        medicine,
        labels,
        t('clients.medicines.rates.every other day'),
        t('clients.medicines.rates.every other day short'),
      )
    case 'Daily deprecated':
      return getTimeOfDayDosageAndRepetition(medicine, labels)
    case 'Weekly':
      return getWeekDoseAndRepetition(medicine, labels)
    case 'Every x':
      return getEveryXDoseAndRepetition(medicine, labels)
    default:
      return ''
  }
}

/**
 * The same text, but empty for a medicine that is taken every day. For others it must show, or their counts would look
 * like daily doses.
 */
export const getRepetition = (medicine: Repeated, labels: SlotLabels) =>
  medicine.rate === 'Daily' || medicine.rate === 'Daily deprecated'
    ? ''
    : getDoseAndRepetition(medicine, labels)

/**
 * "Separate instructions: Mondays". If `labels` names the times of day, the text of a medicine that isn't taken every
 * day begins with its repetition.
 */
export function getDosageText(
  medicine: Repeated & Partial<Pick<MedicineRecord, 'separateInstructions' | 'dosageInstructions'>>,
  labels?: SlotLabels,
) {
  const { separateInstructions, dosageInstructions } = medicine
  const instructions = [
    separateInstructions && t('clients.medicines.separateInstructions'),
    dosageInstructions,
  ]
  return [labels && getRepetition(medicine, labels), instructions.filter(Boolean).join(': ')]
    .filter(Boolean)
    .join(', ')
}
