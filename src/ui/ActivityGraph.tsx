import { observer } from 'mobx-react-lite'
import { t } from '../common/texts'
import { getActivityAddress } from './activityAddress'
import { AlertArea } from './AlertArea'

/** What the sensors in a client's home report, drawn by the service that collects it. */
export const ActivityGraph = observer(function ActivityGraph({
  userId,
}: {
  /** The client's id at that service. */
  userId: string | null | undefined
}) {
  const address = getActivityAddress(userId)
  if (!address) return <AlertArea kind="warning">{t('general.activity graph failed')}</AlertArea>
  return (
    <iframe
      title={t('clients.tabs.activity')}
      src={address}
      style={{ display: 'block', width: '100%', height: 750, border: '1px solid var(--vl-line)' }}
    />
  )
})
