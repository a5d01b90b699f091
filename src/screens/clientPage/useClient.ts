import { RequestError } from '../../common/http'
import { userRoleContact } from '../../common/signedIn'
import { vl } from '../../common/vl'
import { Client } from '../../model/client/Client'
import { loadSharedAnew } from '../../model/sharedData'
import { useFresh } from '../../ui/useFresh'
import type { Loaded } from '../../ui/useLoaded'

/** The organisation's record of a client, where it holds more than the id. */
function findListed(id: number) {
  const client = vl.clientCollection?.get(id)
  return client?.getFullName() ? client : undefined
}

/** As the back end has it now. Null: there is no such client, or not for this user. */
export async function loadClient(id: number): Promise<Client | null> {
  if (Number.isNaN(id)) return null
  if (userRoleContact()) {
    // Theirs holds the own clients alone, each of them whole. They may have been taken off one meanwhile.
    await loadSharedAnew('clientCollection')
    return findListed(id) ?? null
  }
  const client = findListed(id) ?? new Client({ id })
  try {
    await client.fetch()
  } catch (error) {
    if (error instanceof RequestError && error.responseJSON?.errors?.['2003'] !== undefined) {
      vl.clientCollection!.remove(client)
      return null
    }
    throw error
  }
  return vl.clientCollection!.add(client, { merge: true, fromBackend: true })[0]!
}

/** The client whom an address names: the one record that all screens share, and as fresh as its calendar. */
export function useClient(idText: string): Loaded<Client | null> {
  const id = Number.parseInt(idText, 10)
  const loaded = useFresh(idText, () => loadClient(id))
  return { ...loaded, data: findListed(id) ?? loaded.data }
}
