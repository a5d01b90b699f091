import { useEffect, useState } from 'react'
import { connection } from '../../common/connection'
import { vent } from '../../common/events'
import { Logger } from '../../common/logger'
import type { Client } from '../../model/client/Client'
import type { Service } from '../../model/service/Service'
import type { Visit } from '../../model/visit/Visit'
import { getClient, getKnownClient } from '../../offline/ClientFactory'
import { getService } from '../../offline/ServiceFactory'
import { pouchManager } from '../../offline/theCache'
import type { WorkShift } from '../../offline/WorkShift'

/** The visit's client; undefined until the phone has it. If it can't be loaded, this tries again when the network changes. */
export function useClient(visit: Visit): Client | undefined {
  const id = visit.getClientId()
  const { isOffline } = connection
  const [client, setClient] = useState(() => getKnownClient(id))
  useEffect(() => {
    let isWanted = true
    if (id != null)
      getClient(id).then(
        (found) => isWanted && setClient(found),
        () => undefined,
      )
    return () => {
      isWanted = false
    }
  }, [id, visit, isOffline])
  return client?.id === id ? client : undefined
}

const noServices: Service[] = []

/** The visit's services from the catalogue, once all of them have loaded. Those that can't be loaded are left out. */
export function useServices(visit: Visit): Service[] {
  const key = (visit.get('services') ?? []).join()
  const [found, setFound] = useState({ key: '', services: noServices })
  useEffect(() => {
    let isWanted = true
    const ids = key ? key.split(',').map(Number) : []
    const all = ids.map((id) => getService(id).catch(() => undefined))
    void Promise.all(all).then((entries) => {
      if (isWanted) setFound({ key, services: entries.filter((entry) => entry !== undefined) })
    })
    return () => {
      isWanted = false
    }
  }, [key, visit])
  return found.key === key ? found.services : noServices
}

/**
 * Whether a save to this address is still waiting to be sent. `record` is what it changes; `sentTo` is where it goes, if that is
 * another address.
 */
export function useIsUnsent(address: string, record: Visit | WorkShift, sentTo = address) {
  const [unsent, setUnsent] = useState<string>()
  const revision = record.attributes.revisionTimestamp
  useEffect(() => {
    let isWanted = true
    const told = (isQueued: boolean) => isWanted && setUnsent(isQueued ? address : undefined)
    const ask = () =>
      pouchManager.isInSaveQueue(address).then(told, (error) => {
        Logger.error(`Failed to get isVisitInSaveQueue status: ${String(error)}`)
        told(false)
      })
    void ask()
    // Another tab may have sent it, so this one looks again with each poll.
    const listening = ([`cache:save:stop:${sentTo}`, 'global:focus', 'network:success'] as const).map(
      (event) => vent.on(event, () => void ask()),
    )
    return () => {
      isWanted = false
      for (const end of listening) end()
    }
  }, [address, sentTo, record, revision])
  return unsent === address
}
