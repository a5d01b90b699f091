import { useEffect } from 'react'
import { trackFault } from '../common/errorReports'
import { vl } from '../common/vl'
import type { SharedList } from '../model/sharedData'
import { useRefresh } from './useRefresh'

function refresh(names: readonly SharedList[]) {
  for (const name of names) {
    const list = vl[name]
    // Otherwise it is still loading.
    if (list?.fetchTime != null) list.refresh().catch(trackFault)
  }
}

/**
 * Loads shared lists again, so that a client or carer added by a colleague a minute ago can be found too. What is
 * already known shows meanwhile. Pass the same array each time.
 */
export function useFreshLists(names: readonly SharedList[]) {
  useEffect(() => refresh(names), [names])
  useRefresh(() => refresh(names))
}
