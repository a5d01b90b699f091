import { useEffect } from 'react'
import { vent } from '../../common/events'
import type { Loaded } from '../../ui/useLoaded'

declare module '../../common/events' {
  interface Events {
    /** The user has saved, locked or reviewed a client's plan. */
    'careplan:changed': [clientId: number]
  }
}

/** Reloads other views of a client's plan when the plan has been changed. */
export function useReloadAfterChange(clientId: number, { reload }: Loaded<unknown>) {
  useEffect(
    () =>
      vent.on('careplan:changed', (changed) => {
        if (changed === clientId) reload()
      }),
    [clientId, reload],
  )
}
