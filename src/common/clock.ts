/**
 * The only clock, and the only place for timers. Everything that reads the time or waits uses it, so that a test or a
 * simulated phone can control both.
 */
export interface Clock {
  now(): number
  setTimeout(run: () => void, ms: number): unknown
  clearTimeout(timer: unknown): void
}

const systemClock: Clock = {
  now: () => Date.now(),
  setTimeout: (run, ms) => globalThis.setTimeout(run, ms),
  clearTimeout: (timer) => globalThis.clearTimeout(timer as ReturnType<typeof globalThis.setTimeout>),
}

let current: Clock = systemClock

/** Replaces the clock. Without an argument, it restores the system's own. */
export function setClock(clock: Clock = systemClock) {
  current = clock
}

/** Sets the time, which continues from there. */
export function setTime(moment: number) {
  const shift = moment - systemClock.now()
  setClock({ ...systemClock, now: () => systemClock.now() + shift })
}

export const now = () => current.now()
/** Browsers end longer waits at once. */
const longestTimer = 2 ** 31 - 1

export const startTimer = (run: () => void, ms: number) => current.setTimeout(run, Math.min(ms, longestTimer))
export const stopTimer = (timer: unknown) => current.clearTimeout(timer)

export const delay = (ms: number) => new Promise<void>((resolve) => void startTimer(resolve, ms))
