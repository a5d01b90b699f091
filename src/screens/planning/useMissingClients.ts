import { useEffect } from 'react'
import { trackFault } from '../../common/errorReports'
import { vl } from '../../common/vl'
import type { Board } from './Board'

/** Clients who aren't in the shared list get their names as soon as their records are there. */
export function useMissingClients({ visits, state }: Pick<Board, 'visits' | 'state'>) {
  useEffect(() => {
    if (state !== 'ready') return
    const ids = new Set(visits.map((visit) => visit.getClientId()))
    for (const id of ids) {
      if (id && !vl.clientCollection?.get(id)) vl.clientCollection?.getOrFetch(id).catch(trackFault)
    }
  }, [visits, state])
}
