const waiting = new Map<string, Promise<unknown>>()

/** Runs one task per name at a time, across all tabs if the browser supports locks. */
export function withLock<T>(name: string, work: () => Promise<T>): Promise<T> {
  const locks = (globalThis.navigator as Navigator | undefined)?.locks
  if (locks) return locks.request(name, work) as Promise<T>
  const result = (waiting.get(name) ?? Promise.resolve()).then(work, work)
  waiting.set(
    name,
    result.catch(() => undefined),
  )
  return result
}
