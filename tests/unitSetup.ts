import type { ReactElement } from 'react'
import { afterAll, afterEach, beforeEach, vi } from 'vitest'

// The test files of one worker share only its libraries, which take long to load.
vi.resetModules()
vi.unstubAllGlobals()
vi.useRealTimers()
vi.restoreAllMocks()

/** The default of one second is too short on a busy machine. */
const { waitFor } = vi
vi.waitFor = (check, options = 20_000) => waitFor(check, options)

/** Timers that a test file has left running must not disturb the next file. */
const { setTimeout, clearTimeout } = globalThis
const timers = new Set<NodeJS.Timeout>()
globalThis.setTimeout = Object.assign((...given: Parameters<typeof setTimeout>) => {
  const timer = setTimeout(...given)
  timers.add(timer)
  return timer
}, setTimeout)
afterAll(() => {
  timers.forEach(clearTimeout)
  globalThis.setTimeout = setTimeout
})

/** Replaces the browser's two storages, which Node.js lacks. */
class MemoryStorage implements Storage {
  #entries = new Map<string, string>()
  get length() {
    return this.#entries.size
  }
  key = (index: number) => [...this.#entries.keys()][index] ?? null
  getItem = (key: string) => this.#entries.get(String(key)) ?? null
  setItem = (key: string, value: string) => void this.#entries.set(String(key), String(value))
  removeItem = (key: string) => void this.#entries.delete(String(key))
  clear = () => this.#entries.clear()
}

Object.defineProperty(globalThis, 'localStorage', { value: new MemoryStorage(), configurable: true })
Object.defineProperty(globalThis, 'sessionStorage', { value: new MemoryStorage(), configurable: true })

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})

/** A test whose code waits for the answer to a question runs out of time, and its error doesn't say why. */
afterEach(async ({ task }) => {
  if (task.result?.state !== 'fail') return
  const { regions } = await import('../src/ui/regions')
  for (const { name, view } of regions.modals) {
    const { title = name } = (view as ReactElement<{ title?: string }> | null)?.props ?? {}
    console.error(`Nobody has answered the dialog "${title}".`)
  }
})
