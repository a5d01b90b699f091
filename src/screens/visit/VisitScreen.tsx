import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { connection } from '../../common/connection'
import type { ScreenProps } from '../../common/screenProps'
import { t } from '../../common/texts'
import { AlertArea } from '../../ui/AlertArea'
import { RetryButton } from '../../ui/RetryButton'
import { CancelledVisit } from './CancelledVisit'
import { ServiceRegions } from './ServiceRegions'
import { VisitButtons } from './VisitButtons'
import { VisitCarers } from './VisitCarers'
import { VisitHeader, VisitHeaderSkeleton } from './VisitHeader'
import { VisitInfo } from './VisitInfo'
import { VisitProcess } from './VisitProcess'
import { VisitReport } from './VisitReport'
import classes from './VisitScreen.module.css'

declare module '../../common/screenProps' {
  interface ScreenProps {
    visitProcess: { id: string }
  }
}

/** The carer's page for one visit to a client, or one carer task. */
const VisitScreen = observer(function VisitScreen({ id }: ScreenProps['visitProcess']) {
  const [process] = useState(() => new VisitProcess(Number(id)))
  useEffect(() => process.open(), [process])
  const { visit, client } = process
  const { isOffline } = connection
  useEffect(() => {
    if (!isOffline && process.isClientMissing) void process.loadClient()
  }, [isOffline, process])
  const status = visit?.get('status')
  useEffect(() => {
    // Newer browsers answer with a promise, which is no clean-up.
    window.scrollTo({ top: 0, behavior: 'smooth' })
  }, [status])

  return (
    <div className={classes.screen}>
      <div className={classes.content}>
        {visit ? <VisitHeader visit={visit} client={client} /> : <VisitHeaderSkeleton />}
        {process.isClientMissing && (
          <AlertArea button={<RetryButton onClick={() => void process.loadClient()} />}>
            {t('general.could not fetch data')}
          </AlertArea>
        )}
        {process.hasUnreadNotes && <AlertArea kind="warning">{t('visits.earlier notes unread')}</AlertArea>}
        {visit && !visit.isTask() && <VisitInfo visit={visit} client={client} />}
        {visit && <VisitCarers visit={visit} />}
        {visit?.isCancelled() && <CancelledVisit visit={visit} />}
        {visit && !visit.isTask() && <ServiceRegions visit={visit} client={client} />}
        {visit && !visit.isCancelled() && <VisitReport process={process} visit={visit} />}
      </div>
      <VisitButtons process={process} />
    </div>
  )
})

export default VisitScreen
