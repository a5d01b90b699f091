import { getDateString } from '../../common/dates'
import { getFullName, getSharedNames } from '../../common/names'
import { t } from '../../common/texts'
import { Client } from '../../model/client/Client'
import type { ClientRecord } from '../../model/client/ClientRecord'
import type { SearchAnswer } from '../../model/user/SearchAnswer'

export interface Suggestion {
  name: string
  /** "Client" or "Carer" in the user's language, with the date of birth for clients who share a name. */
  type: string
  address: string
}

const mostSuggestions = 30

/** The people whom the search offers: clients whose service hasn't ended, then carers who aren't archived. */
export function getSuggestions({ clients = [], nurses = [] }: SearchAnswer): Suggestion[] {
  const name = ({ firstnames, lastname }: { firstnames: string; lastname: string }) =>
    getFullName(firstnames, lastname)
  const sharedNames = getSharedNames(clients.map(name))
  const born = (client: (typeof clients)[number]) => {
    const dateOfBirth = new Client(client as Partial<ClientRecord>).getDateOfBirth()
    return dateOfBirth && sharedNames.has(name(client)) ? ` · ${getDateString(dateOfBirth)}` : ''
  }
  return [
    ...clients
      .filter((client) => !new Client(client as Partial<ClientRecord>).hasServiceEnded())
      .map((client) => ({
        name: name(client),
        type: t('clients.client') + born(client),
        address: `people/clients/${client.id}`,
      })),
    ...nurses
      .filter(({ enabled }) => enabled === true)
      .map((carer) => ({ name: name(carer), type: t('nurses.nurse'), address: `people/carers/${carer.id}` })),
  ].slice(0, mostSuggestions)
}
