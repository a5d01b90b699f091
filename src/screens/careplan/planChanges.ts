import { useEffect } from 'react'
import { vent } from '../../common/events'
import type { Loaded } from '../../ui/useLoaded'

declare module '../../common/events' {
  interface Events {
    /** A client's plan was saved, locked or reviewed here. */
    'careplan:changed': [clientId: number]
  }
}

/** Loads again what shows a client's plan when it was changed beside it. */
export function useReloadAfterChange(clientId: number, { reload }: Loaded<unknown>) {
  useEffect(
    () =>
      vent.on('careplan:changed', (changed) => {
        if (changed === clientId) reload()
      }),
    [clientId, reload],
  )
}
