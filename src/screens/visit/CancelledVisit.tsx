import { observer } from 'mobx-react-lite'
import { getDateTimeString } from '../../common/dates'
import { t } from '../../common/texts'
import { getVisitCancellationReasonString } from '../../common/visitTexts'
import type { Visit } from '../../model/visit/Visit'
import { AlertArea } from '../../ui/AlertArea'
import classes from './VisitScreen.module.css'

/** Why, by whom and when a visit was cancelled. */
export const CancelledVisit = observer(function CancelledVisit({ visit }: { visit: Visit }) {
  const canceller = visit.getCancellationUserId()
  const name = [canceller?.lastname, canceller?.firstnames].filter(Boolean).join(' ')
  const time = visit.getCancellationTimestamp()
  return (
    <section className={classes.section}>
      <AlertArea kind="info">{t('visits.cancellation.visit was cancelled')}</AlertArea>
      <dl className={classes.details}>
        <dt>{t('visits.cancellation.cancellationReason.label')}</dt>
        <dd>{getVisitCancellationReasonString(visit.getCancellationReason()) || '-'}</dd>
        <dt>{t('visits.cancellation.notes')}</dt>
        <dd className={classes.notes}>{visit.getCancellationNotes() || '-'}</dd>
        {name && time && (
          <>
            <dt>{t('visits.cancellation.user')}</dt>
            <dd>{name}</dd>
            <dt>{t('visits.cancellation.time')}</dt>
            <dd>{getDateTimeString(time)}</dd>
          </>
        )}
      </dl>
    </section>
  )
})
