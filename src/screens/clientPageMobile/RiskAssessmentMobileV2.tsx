import { IconAlertTriangleFilled } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { ApiUrls } from '../../common/ApiUrls'
import { getDateString, getDateTimeString } from '../../common/dates'
import { requestList } from '../../common/http'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import type { Hazard, RiskAssessmentForm } from '../../model/client/RiskAssessmentForm'
import { Details } from '../../ui/Details'
import { Loadable } from '../../ui/Loadable'
import { useFresh } from '../../ui/useFresh'
import { compareHazards, getContentRows } from './hazards'
import { RiskAssessmentMobile } from './RiskAssessmentMobile'
import classes from './sections.module.css'
import { UserName } from './UserName'

/** The client's active risk form, hazard by hazard, and below it the office's risks, which aren't in any form. */
export const RiskAssessmentMobileV2 = observer(function RiskAssessmentMobileV2({
  client,
}: {
  client: Client
}) {
  const form = useFresh(client.id!, async () => {
    const address = `${ApiUrls.getMobileApiRoot()}/risk-assessment/v2/client/${client.id}?state=ACTIVE`
    return (await requestList<RiskAssessmentForm>(address))[0] ?? null
  })
  return (
    <Loadable
      of={form}
      failure={t('clients.risk assessment v2.fetch failed')}
      isEmpty={(found) => !found?.hazards?.length}
      empty={<RiskAssessmentMobile client={client} />}
    >
      {(found) => (
        <>
          <Hazards form={found!} />
          <RiskAssessmentMobile client={client} isBelowForm />
        </>
      )}
    </Loadable>
  )
})

const Hazards = observer(function Hazards({ form: { updatedAt, hazards } }: { form: RiskAssessmentForm }) {
  return (
    <>
      {updatedAt && (
        <section className={`${classes.section} ${classes.facts}`}>
          <span>{t('clients.risk assessment v2.updated at')}</span>
          <span>{getDateTimeString(new Date(updatedAt))}</span>
        </section>
      )}
      {hazards.toSorted(compareHazards).map((hazard) => (
        <RiskListItem key={hazard._id} hazard={hazard} />
      ))}
    </>
  )
})

const ratings = { LOW: 'low', MEDIUM: 'medium', HIGH: 'high' } as const

const RiskListItem = observer(function RiskListItem({ hazard }: { hazard: Hazard }) {
  const { name, rating, completedAt, completedBy, review } = hazard
  const rows = getContentRows(hazard)
  const word = rating && ratings[rating]
  return (
    <section className={classes.section}>
      <div className={classes.hazard}>
        <h3 className={classes.heading}>{name}</h3>
        <strong>
          {rating === 'HIGH' && <IconAlertTriangleFilled size={22} className={classes.danger} aria-hidden />}
          {t('clients.risk assessment v2.rating.title')}:{' '}
          {word ? t(`clients.risk assessment v2.rating.${word}`) : '-'}
        </strong>
      </div>
      <div className={classes.facts}>
        <span>{t('clients.risk assessment v2.completed at')}</span>
        <span>{completedAt ? getDateString(new Date(completedAt)) : '-'}</span>
        <span>{t('clients.risk assessment v2.completed by')}</span>
        <UserName id={completedBy} />
        <span>{t('clients.risk assessment v2.review date')}</span>
        <span>{review ? getDateString(new Date(review)) : '-'}</span>
      </div>
      {rows.length ? (
        <Details>
          {rows.map(({ key, title, text }) => (
            <div key={key}>
              <dt>{title}</dt>
              <dd>{text}</dd>
            </div>
          ))}
        </Details>
      ) : (
        <p>{t('clients.risk assessment v2.no contents')}</p>
      )}
    </section>
  )
})
