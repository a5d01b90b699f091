import { observer } from 'mobx-react-lite'
import type { Client } from '../../model/client/Client'
import { ActivityGraph } from '../../ui/ActivityGraph'

export const ClientActivity = observer(function ClientActivity({ client }: { client: Client }) {
  return <ActivityGraph userId={client.get('custom1')?.orvelaId?.c1} />
})
