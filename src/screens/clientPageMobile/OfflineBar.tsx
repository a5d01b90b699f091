import { observer } from 'mobx-react-lite'
import { now } from '../../common/clock'
import { connection } from '../../common/connection'
import { compareDays, getShortDateString, getShortTimeString } from '../../common/dates'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import { refreshClient } from '../../offline/ClientFactory'
import { showError } from '../../ui/toasts'
import { RefreshBar } from '../day'

/** Without network: how old the phone's copy of the client is. */
export const OfflineBar = observer(function OfflineBar({ client }: { client: Client }) {
  if (!vl.phoneApp || !connection.isOffline) return null
  const fetchedAt = client.get('vl_lastFetchTime')
  const age = fetchedAt && t('general.last updated', { ago: getFetchTime(fetchedAt) })

  async function refresh() {
    if (!(await refreshClient(client))) showError(t('session.update unsuccessful'))
  }
  return (
    <RefreshBar
      warning={[t('general.currently offline'), age].filter(Boolean).join(' ')}
      onRefresh={() => void refresh()}
    />
  )
})

/** "07:40", with the day when that isn't today. */
const getFetchTime = (time: number) =>
  compareDays(time, now())
    ? getShortTimeString(time)
    : `${getShortDateString(time)} ${getShortTimeString(time)}`
