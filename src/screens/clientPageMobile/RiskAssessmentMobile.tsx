import { observer } from 'mobx-react-lite'
import { ApiUrls } from '../../common/ApiUrls'
import { getDateString } from '../../common/dates'
import { requestList } from '../../common/http'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import { getAssessmentDay, type SentAssessment } from '../../model/client/RiskAssessment'
import { Detail, Details } from '../../ui/Details'
import { Empty, Loadable } from '../../ui/Loadable'
import { useFresh } from '../../ui/useFresh'
import classes from './sections.module.css'
import { UserName } from './UserName'

interface RiskAssessmentProps {
  client: Client
  /** Below a form with risks, don't say that there are none. */
  isBelowForm?: boolean
}

/** The office's risk assessment of a client. */
export const RiskAssessmentMobile = observer(function RiskAssessmentMobile({
  client,
  isBelowForm,
}: RiskAssessmentProps) {
  const assessment = useFresh(client.id!, async () => {
    const [latest = null] = await requestList<SentAssessment>(
      `${ApiUrls.MANAGER_API_CLIENTS}/${client.id}/risk-assessments`,
    )
    return latest
  })
  return (
    <Loadable
      of={assessment}
      failure={t('clients.risk assessment.fetch failed')}
      isEmpty={(record) => !record?.risks?.length}
      empty={!isBelowForm && <Empty>{t('clients.risk assessment.no risks found')}</Empty>}
    >
      {(record) => <Assessment record={record!} />}
    </Loadable>
  )
})

const Assessment = observer(function Assessment({ record }: { record: SentAssessment }) {
  const { risks, createdBy, completed, review } = record
  return (
    <>
      <section className={classes.section}>
        <div className={classes.facts}>
          <span>{t('clients.risk assessment.completed by')}</span>
          <UserName id={createdBy} />
          {completed && (
            <>
              <span>{t('clients.risk assessment.completed date')}</span>
              <span>{getDateString(getAssessmentDay(completed))}</span>
            </>
          )}
          {review && (
            <>
              <span>{t('clients.risk assessment.review date')}</span>
              <span>{getDateString(getAssessmentDay(review))}</span>
            </>
          )}
        </div>
      </section>
      {risks.map(({ _id, riskType, toOther, comment }) => (
        <section key={_id} className={classes.section}>
          <h3 className={classes.heading}>{riskType?.name}</h3>
          <Details>
            <Detail label="clients.risk assessment.risk to others">{toOther}</Detail>
            <Detail label="clients.risk assessment.comments">{comment}</Detail>
          </Details>
        </section>
      ))}
    </>
  )
})
