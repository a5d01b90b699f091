import { reaction } from 'mobx'
import { useEffect, useRef } from 'react'
import { now, startTimer, stopTimer } from '../common/clock'
import { connection } from '../common/connection'
import { TIME_MINUTE, TIME_SECOND } from '../common/constants'
import { pageEvents, vent } from '../common/events'

export const refreshEvery = 3 * TIME_MINUTE
/** The focus comes and goes with every look at another window. */
const focusCountsAfter = 10 * TIME_SECOND

/**
 * Loads when the window gets the focus or the network comes back, after a sign-in over the page or a save without an answer, and every
 * few minutes while the page is in sight; the answer ends it.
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
  /** Many leave pages open all day behind others. One that stands beside the window in use is still read. */
  function refreshInSight() {
    if (globalThis.document?.hidden) wait()
    else refresh()
  }
  const stops = [
    vent.on('global:focus', () => {
      if (now() - loadedAt >= focusCountsAfter) refresh()
    }),
    // Under the sign-in nothing could be loaded.
    pageEvents.on('login', refresh),
    vent.on('request:unclear', refresh),
    // What is on show may be hours old, and nothing says so any longer.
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
 * For an open screen whose content colleagues change, and which no poll follows. `load` says itself when it fails, and leaves
 * alone what the user is changing.
 */
export function useRefresh(load: () => unknown) {
  const latest = useRef(load)
  useEffect(() => {
    latest.current = load
  })
  useEffect(() => keepFresh(() => latest.current()), [])
}
