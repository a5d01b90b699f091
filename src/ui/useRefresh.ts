import { reaction } from 'mobx'
import { useEffect, useRef } from 'react'
import { now, startTimer, stopTimer } from '../common/clock'
import { connection } from '../common/connection'
import { TIME_MINUTE, TIME_SECOND } from '../common/constants'
import { pageEvents, vent } from '../common/events'

export const refreshEvery = 3 * TIME_MINUTE
/** The window gets the focus each time the user returns from another one, so ignore it soon after a load. */
const focusCountsAfter = 10 * TIME_SECOND

/**
 * Loads again when the window gets the focus or the network comes back, after a sign-in over the page or a save without
 * an answer, and every few minutes while the page is visible. Returns a function that stops this.
 */
export function keepFresh(load: () => unknown) {
  let loadedAt = now()
  let timer = startTimer(refreshInSight, refreshEvery)
  function wait() {
    stopTimer(timer)
    timer = startTimer(refreshInSight, refreshEvery)
  }
  function refresh() {
    wait()
    loadedAt = now()
    void load()
  }
  /** Pages that are open in the background all day needn't refresh. One next to the window in use is still read. */
  function refreshInSight() {
    if (globalThis.document?.hidden) wait()
    else refresh()
  }
  const stops = [
    vent.on('global:focus', () => {
      if (now() - loadedAt >= focusCountsAfter) refresh()
    }),
    // Nothing could be loaded behind the sign-in.
    pageEvents.on('login', refresh),
    vent.on('request:unclear', refresh),
    // What is on the screen may be hours old, and the offline notice is gone.
    reaction(
      () => connection.isOffline,
      (isOffline) => isOffline || refreshInSight(),
    ),
  ]
  return () => {
    stopTimer(timer)
    for (const stop of stops) stop()
  }
}

/**
 * Refreshes an open screen that colleagues may change and no poll covers. `load` has to report its own failures, and
 * must leave alone what the user is changing.
 */
export function useRefresh(load: () => unknown) {
  const latest = useRef(load)
  useEffect(() => {
    latest.current = load
  })
  useEffect(() => keepFresh(() => latest.current()), [])
}
