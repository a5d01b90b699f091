import { observer } from 'mobx-react-lite'
import type { Client } from '../../../model/client/Client'
import { ClientViewCompactInterruptions } from './ClientViewCompactInterruptions'
import { Palette } from './Palette'
import { PersonHead } from './PersonHead'

/** The card beside the calendar: the client's details, absences, and what can be dragged onto visits. */
export const ClientViewCompactServices = observer(function ClientViewCompactServices({
  client,
}: {
  client: Client
}) {
  return (
    <>
      <PersonHead client={client} />
      <ClientViewCompactInterruptions client={client} />
      <Palette key={client.id} client={client} />
    </>
  )
})
