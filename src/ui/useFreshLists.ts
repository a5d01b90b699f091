import { useEffect } from 'react'
import { trackFault } from '../common/errorReports'
import { vl } from '../common/vl'
import type { SharedList } from '../model/sharedData'
import { useRefresh } from './useRefresh'

function refresh(names: readonly SharedList[]) {
  for (const name of names) {
    const list = vl[name]
    // Else it is being loaded.
    if (list?.fetchTime != null) list.refresh().catch(trackFault)
  }
}

/**
 * Whom a colleague has taken in a minute ago must be found too. What is known already shows meanwhile. The names are the same
 * list each time.
 */
export function useFreshLists(names: readonly SharedList[]) {
  useEffect(() => refresh(names), [names])
  useRefresh(() => refresh(names))
}
