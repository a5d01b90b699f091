import { hasReason } from '../../common/errors'
import { userRoleContact } from '../../common/signedIn'
import { vl } from '../../common/vl'
import { Client } from '../../model/client/Client'
import { loadSharedAnew } from '../../model/sharedData'
import { useFresh } from '../../ui/useFresh'
import type { Loaded } from '../../ui/useLoaded'

/** The shared record of a client, if it holds more than the id. */
function findListed(id: number) {
  const client = vl.clientCollection?.get(id)
  return client?.getFullName() ? client : undefined
}

/** Loads the client's current record. Null if there is no such client, or this user may not see them. */
export async function loadClient(id: number): Promise<Client | null> {
  if (Number.isNaN(id)) return null
  if (userRoleContact()) {
    // A contact's list holds their own clients, in full. One of them may be gone meanwhile.
    await loadSharedAnew('clientCollection')
    return findListed(id) ?? null
  }
  const client = findListed(id) ?? new Client({ id })
  try {
    await client.fetch()
  } catch (error) {
    if (hasReason(error, 2003)) {
      vl.clientCollection!.remove(client)
      return null
    }
    throw error
  }
  return vl.clientCollection!.add(client, { merge: true, fromBackend: true })[0]!
}

/** The client that an address names, in the record that all screens share. Reloaded every few minutes. */
export function useClient(idText: string): Loaded<Client | null> {
  const id = Number.parseInt(idText, 10)
  const loaded = useFresh(idText, () => loadClient(id))
  return { ...loaded, data: findListed(id) ?? loaded.data }
}
