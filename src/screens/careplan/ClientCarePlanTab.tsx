import { observer } from 'mobx-react-lite'
import type { Client } from '../../model/client/Client'
import { CarePlanView } from './CarePlanView'
import { ClientCarePlanHistoryView } from './ClientCarePlanHistoryView'

export const ClientCarePlanTab = observer(function ClientCarePlanTab({ client }: { client: Client }) {
  return (
    <>
      <CarePlanView key={client.id} client={client} />
      <ClientCarePlanHistoryView clientId={client.id!} />
    </>
  )
})
