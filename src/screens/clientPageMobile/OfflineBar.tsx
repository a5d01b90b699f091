import { observer } from 'mobx-react-lite'
import { connection } from '../../common/connection'
import { getTimeStringDayIfNeeded } from '../../common/dates'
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
  const age = fetchedAt && t('general.last updated', { ago: getTimeStringDayIfNeeded(fetchedAt) })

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
