import { observer } from 'mobx-react-lite'
import { getDateString, onCompanyClock } from '../../common/dates'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import type { DiagnosisRecord } from '../../model/client/ClientRecord'
import { Empty } from '../../ui/Loadable'
import classes from './sections.module.css'

/** The diagnoses from the patient-record system. */
export const ClientViewMobileDiagnosis = observer(function ClientViewMobileDiagnosis({
  client,
}: {
  client: Client
}) {
  const diagnoses = client.getDiagnosis() ?? []
  if (!diagnoses.length) return <Empty>{t('clients.diagnosis.no items')}</Empty>
  return (
    <ul className={`${classes.section} ${classes.list}`}>
      {diagnoses.map((diagnosis, index) => (
        <li key={index}>{getDiagnosisLine(diagnosis)}</li>
      ))}
    </ul>
  )
})

/** "I10 Essential hypertension, 4 Jul 1999 - " */
function getDiagnosisLine({ name, description, start, end }: DiagnosisRecord) {
  const words = [name, description].filter(Boolean).join(' ').trim()
  const [from, until] = [start, end].map((day) => (day ? getDateString(onCompanyClock(day)) : ''))
  return `${words}, ${from} - ${until}`
}
