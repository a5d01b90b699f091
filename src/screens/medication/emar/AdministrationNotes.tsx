import { observer } from 'mobx-react-lite'
import { getShortDateString } from '../../../common/dates'
import { t } from '../../../common/texts'
import type { AdministeredMedicine } from '../../../model/medicine/AdministrationRecord'
import type { ReasonCodeRecord } from '../../../model/settings/SettingsRecord'
import classes from './emar.module.css'
import { getAdministrationErrorDetails, getErrorCode, getErrorNotes } from './notes'

interface AdministrationNotesProps {
  medicines: readonly AdministeredMedicine[]
  notGivenReasonCodes: readonly ReasonCodeRecord[]
}

/** Everything in the month that didn't go as planned, by day. */
export const AdministrationNotes = observer(function AdministrationNotes({
  medicines,
  notGivenReasonCodes,
}: AdministrationNotesProps) {
  return (
    <section className={classes.section}>
      <h3>{t('clients.emar.administration notes')}</h3>
      <div className={classes.list}>
        <table className={classes.notes}>
          <thead>
            <tr>
              <th>{t('visits.date')}</th>
              <th>{t('general.time')}</th>
              <th>{t('general.code')}</th>
              <th>{t('clients.medicines.medicines')}</th>
              <th>{t('visits.notes')}</th>
            </tr>
          </thead>
          <tbody>
            {getAdministrationErrorDetails(medicines).map((row, place) => (
              <tr key={place}>
                <td>{getShortDateString(Date.parse(row.date))}</td>
                <td>{row.time}</td>
                <td>{getErrorCode(row, notGivenReasonCodes)}</td>
                <td>{row.medication}</td>
                <td>{getErrorNotes(row)}</td>
              </tr>
            ))}
          </tbody>
        </table>
      </div>
    </section>
  )
})
