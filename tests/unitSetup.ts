import { afterAll, beforeEach, vi } from 'vitest'

// The test files of one worker share its libraries, which take long to load, and nothing else.
vi.resetModules()
vi.unstubAllGlobals()
vi.useRealTimers()
vi.restoreAllMocks()

/** On a busy machine a second is soon over. */
const { waitFor } = vi
vi.waitFor = (check, options = 20_000) => waitFor(check, options)

/** What a file has left running must not reach into the next one. */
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

/** What a page has and Node.js lacks: the two stores of the browser. */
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
