import { observer } from 'mobx-react-lite'
import { useEffect, type ReactNode } from 'react'
import { connection } from '../../common/connection'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { PhonePage } from '../../ui/actionPage'
import { AlertArea } from '../../ui/AlertArea'
import { RetryButton } from '../../ui/RetryButton'
import type { OpenVisit } from './OpenVisit'
import { ServiceRegions } from './ServiceRegions'
import { VisitButtons } from './VisitButtons'
import { VisitCarers } from './VisitCarers'
import { VisitHeader, VisitHeaderSkeleton } from './VisitHeader'
import { VisitInfo } from './VisitInfo'

interface VisitFrameProps {
  process: OpenVisit
  /** Why the visit doesn't take place; shown above the services. */
  cancellation: ReactNode
  /** What the carer reports and can do; shown below the services. */
  children: ReactNode
  /** Why the big button can't be pressed. */
  hindrance?: string | null
}

/** The page of a visit: who, when and where, what there is to do, and the next step always in reach. */
export const VisitFrame = observer(function VisitFrame({
  process,
  cancellation,
  children,
  hindrance,
}: VisitFrameProps) {
  useEffect(() => process.open(), [process])
  const { visit, client } = process
  const { isOffline } = connection
  useEffect(() => {
    if (!isOffline && process.isClientMissing) void process.loadClient()
  }, [isOffline, process])
  const status = visit?.getStatus(vl.user.id)
  useEffect(() => {
    // In braces, since newer browsers return a promise here, which is no clean-up function.
    window.scrollTo({ top: 0, behavior: 'smooth' })
  }, [status])

  return (
    <PhonePage bar={<VisitButtons process={process} hindrance={hindrance} />}>
      {visit ? <VisitHeader visit={visit} client={client} /> : <VisitHeaderSkeleton />}
      {process.isClientMissing && (
        <AlertArea button={<RetryButton onClick={() => void process.loadClient()} />}>
          {t('general.could not fetch data')}
        </AlertArea>
      )}
      {process.hasUnreadNotes && <AlertArea kind="warning">{t('visits.earlier notes unread')}</AlertArea>}
      {visit && !visit.isTask() && <VisitInfo visit={visit} client={client} />}
      {visit && <VisitCarers visit={visit} />}
      {visit?.isCancelled() && cancellation}
      {visit && !visit.isTask() && <ServiceRegions visit={visit} client={client} />}
      {visit && children}
    </PhonePage>
  )
})
