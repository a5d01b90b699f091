import { observer } from 'mobx-react-lite'
import type { Client } from '../../model/client/Client'
import { ClientCustomData } from '../../model/client/ClientCustomData'
import { ActivityGraph } from '../../ui/ActivityGraph'
import { Spinner } from '../../ui/Loadable'
import { useLoaded } from '../../ui/useLoaded'

/** How much the client has moved about at home. */
export const ClientViewMobileActivity = observer(function ClientViewMobileActivity({
  client,
}: {
  client: Client
}) {
  const clientId = client.id!
  const entry = useLoaded(clientId, () => new ClientCustomData({ key: 'orvelaId' }, { clientId }).fetch())
  return entry.isLoading ? <Spinner /> : <ActivityGraph userId={entry.data?.get('c1')} />
})
