import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import { Empty } from '../../ui/Loadable'
import { getDiagnosisLine } from './clientLines'
import classes from './sections.module.css'

/** The diagnoses that the patient-record system tells of. */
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
