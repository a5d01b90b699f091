/**
 * The one clock and the one place for timers. Everything that asks for the time or waits goes through here,
 * so that a test (or a simulated phone) can set both.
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

/** Replaces the clock; without an argument the system's own comes back. */
export function setClock(clock: Clock = systemClock) {
  current = clock
}

/** Sets the time; it runs on from there. */
export function setTime(moment: number) {
  const shift = moment - systemClock.now()
  setClock({ ...systemClock, now: () => systemClock.now() + shift })
}

export const now = () => current.now()
/** Longer waits would end at once. */
const longestTimer = 2 ** 31 - 1

export const startTimer = (run: () => void, ms: number) => current.setTimeout(run, Math.min(ms, longestTimer))
export const stopTimer = (timer: unknown) => current.clearTimeout(timer)

export const delay = (ms: number) => new Promise<void>((resolve) => void startTimer(resolve, ms))
