import { now } from '../../common/clock'
import { getDateStart, getDateStringYearIfNeeded, getDayFromUTC } from '../../common/dates'
import { t } from '../../common/texts'
import type { MedicineRecord } from '../../model/medicine/MedicineRecord'
import classes from './medicine.module.css'

/** "Starts 14 Jan" for a medicine that hasn't begun: given before its first day it could harm. */
export function MedicineStart({ medicine: { started } }: { medicine: MedicineRecord }) {
  const firstDay = started && getDayFromUTC(started)
  if (!firstDay || firstDay <= getDateStart(now())) return null
  return (
    <strong className={classes.starts}>
      {t('clients.medicines.started')} {getDateStringYearIfNeeded(firstDay)}
    </strong>
  )
}
