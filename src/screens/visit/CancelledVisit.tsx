import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { getDateTimeString } from '../../common/dates'
import { t } from '../../common/texts'
import { getVisitCancellationReasonString } from '../../model/visit/visitTexts'
import type { Visit } from '../../model/visit/Visit'
import { AlertArea } from '../../ui/AlertArea'
import { Detail, Details } from '../../ui/Details'
import classes from './VisitScreen.module.css'

/** Why, by whom and when a visit was cancelled. */
export const CancelledVisit = observer(function CancelledVisit({
  visit,
  children,
}: {
  visit: Visit
  /** What can be done about it. */
  children?: ReactNode
}) {
  const canceller = visit.getCancellationUserId()
  const name = [canceller?.lastname, canceller?.firstnames].filter(Boolean).join(' ')
  const time = visit.getCancellationTimestamp()
  return (
    <section className={classes.section}>
      <AlertArea kind="info">{t('visits.cancellation.visit was cancelled')}</AlertArea>
      <Details>
        <Detail label="visits.cancellation.cancellationReason.label">
          {getVisitCancellationReasonString(visit.getCancellationReason())}
        </Detail>
        <Detail label="visits.cancellation.notes">{visit.getCancellationNotes()}</Detail>
        {name && time && (
          <>
            <Detail label="visits.cancellation.user">{name}</Detail>
            <Detail label="visits.cancellation.time">{getDateTimeString(time)}</Detail>
          </>
        )}
      </Details>
      {children}
    </section>
  )
})
