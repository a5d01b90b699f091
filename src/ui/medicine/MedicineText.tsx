import { IconExclamationCircle } from '@tabler/icons-react'
import { when } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { now } from '../../common/clock'
import { connection } from '../../common/connection'
import { getDateStart, getDateStringYearIfNeeded, getDayFromUTC } from '../../common/dates'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { Medication } from '../../model/medicine/Medication'
import type { MedicineRecord } from '../../model/medicine/MedicineRecord'
import type { SlotLabels } from '../../model/medicine/slotLabels'
import { useLoaded } from '../useLoaded'
import { useShared } from '../useShared'
import { getRepetition } from './doseAndRepetition'
import { getDoseText, type Dose } from './dosesOf'
import { IngredientListView } from './IngredientListView'
import classes from './medicine.module.css'

interface MedicineTextProps {
  dose: Dose
  labels: SlotLabels
}

/** Everything that a carer has to know about a dose before giving it. */
export const MedicineText = observer(function MedicineText({ dose, labels }: MedicineTextProps) {
  const { medicine } = dose
  const amount = getDoseText(dose)
  const additions = medicine.additionalInfo ? `(${medicine.additionalInfo})` : ''
  const instructions = [medicine.dosageInstructions, additions].filter(Boolean).join(' ')
  const period = getPeriod(medicine)
  const repetition = getRepetition(medicine, labels)
  const isNotDaily = !!repetition || !!medicine.separateInstructions
  const kind = [
    repetition,
    medicine.separateInstructions && t('clients.medicines.separateInstructions'),
    medicine.optional && t('clients.medicines.optional'),
  ]
    .filter(Boolean)
    .join(', ')
  const colon = kind && medicine.dosageInstructions ? ':' : ''
  return (
    <>
      <div className={classes.line}>
        <span className={`${classes.words} ${classes.name}`}>{getMedicineName(medicine)}</span>
        {!isNotDaily && <span className={classes.amount}>{amount}</span>}
      </div>
      {(kind || instructions) && (
        <div className={`${classes.line} ${isNotDaily ? classes.separate : ''}`}>
          {isNotDaily && <IconExclamationCircle size={22} />}
          <span className={classes.words}>
            {kind && <strong>{kind + colon}</strong>} {instructions}
          </span>
          {/* Shown next to the repetition, because on its own it would look like a daily dose. */}
          {isNotDaily && <span className={classes.amount}>{amount}</span>}
        </div>
      )}
      {(medicine.medicationId || period) && (
        <div className={`${classes.line} ${classes.details}`}>
          <RegisterDetails medicine={medicine} />
          <span className={classes.period}>{period}</span>
        </div>
      )}
    </>
  )
})

/**
 * "Tablet, Furosemide (40 mg / 1 dose)". Its line is always there, so that nothing jumps. The line stays empty if there
 * is no network and the phone has never loaded the register entry.
 */
const RegisterDetails = observer(function RegisterDetails({ medicine }: { medicine: MedicineRecord }) {
  const entry = useRegisterEntry(medicine)
  const hasFailed = entry.error !== undefined
  const { isOffline } = connection
  useEffect(() => (isOffline && hasFailed ? when(() => !connection.isOffline, entry.reload) : undefined))
  const forms = useShared('medicationFormCollection')
  const form = forms.data?.[0].get(entry.data?.getFormId())?.getName()
  return (
    <div className={classes.words}>
      {hasFailed && !isOffline && t('clients.medicines.form not fetched')}
      {form && <span>{form}</span>}
      {entry.data && <IngredientListView collection={entry.data.getIngredients()} />}
    </div>
  )
})

/** Keeps the number and its unit on the same line. */
const inOneLine = (strength: string | null) => strength?.replaceAll(' ', '\u00a0')

/** "Furosemide 40 mg" */
export const getMedicineName = ({ name, strength }: { name: string | null; strength: string | null }) =>
  [name, inOneLine(strength)].filter(Boolean).join(' ')

/** "Furosemide (40 mg)" */
export const getNameWithStrength = (name: string | null, strength: string | null) =>
  [name, strength && `(${inOneLine(strength)})`].filter(Boolean).join(' ')

/** "3 Sep 2025 → 1 Mar" */
export function getPeriod({ started, ended }: Pick<MedicineRecord, 'started' | 'ended'>) {
  if (!started && !ended) return ''
  const day = (midnight: number | null) =>
    midnight ? getDateStringYearIfNeeded(getDayFromUTC(midnight)).replaceAll(' ', '\u00a0') : ''
  return `${day(started)} → ${day(ended)}`.trim()
}

/**
 * The register entry that a client's medicine was created from, in the version of that time; null if there is none. The
 * phone stores what it has loaded, because a version never changes.
 */
export const useRegisterEntry = ({
  medicationId,
  medicationVersionId: version,
}: Pick<MedicineRecord, 'medicationId' | 'medicationVersionId'>) =>
  useLoaded(`${medicationId}/${version}`, async () => {
    if (!medicationId) return null
    const entry = new Medication({ id: medicationId }, { version })
    if (!vl.phoneApp) return entry.fetch()
    // Loaded only on the phone, because the office doesn't need the phone's store.
    const { pouchManager } = await import('../../offline/theCache')
    return pouchManager.fetchFromCacheOrHTTP(entry, {}, !version)
  })

/** "Starts 14 Jan", for a medicine that hasn't started yet: giving it early could do harm. */
export function MedicineStart({ medicine: { started } }: { medicine: MedicineRecord }) {
  const firstDay = started && getDayFromUTC(started)
  if (!firstDay || firstDay <= getDateStart(now())) return null
  return (
    <strong className={classes.starts}>
      {t('clients.medicines.started')} {getDateStringYearIfNeeded(firstDay)}
    </strong>
  )
}
