import { useEffect, useRef, useState } from 'react'
import { now } from '../common/clock'
import { trackFault } from '../common/errorReports'

export interface Loaded<T> {
  /** What is there; it stays while it loads again. */
  data: T | undefined
  /** When it was asked for: it is no younger. */
  readAt?: number
  isLoading: boolean
  /** Why the last try failed. */
  error: unknown
  reload: () => void
}

/**
 * Loads what a screen or panel shows. `key` names the question, such as the client's id: with another key what was there
 * goes at once, so nobody sees one client's data under another's name, and a late answer to the old question is ignored:
 * what takes long stops with the signal.
 */
export function useLoaded<T>(key: string | number, load: (signal: AbortSignal) => Promise<T>): Loaded<T> {
  type Answer = Pick<Loaded<T>, 'readAt'> & { key: typeof key; attempt: number; data?: T; error?: unknown }
  const [answer, setAnswer] = useState<Answer>()
  const [attempt, setAttempt] = useState(0)
  const latestLoad = useRef(load)
  useEffect(() => {
    latestLoad.current = load
  })
  useEffect(() => {
    const asked = new AbortController()
    const { signal } = asked
    const readAt = now()
    latestLoad.current(signal).then(
      (data) => !signal.aborted && setAnswer({ key, attempt, data, readAt }),
      (error: unknown) => {
        if (signal.aborted) return
        trackFault(error)
        setAnswer((last) => ({ ...(last?.key === key && last), key, attempt, error }))
      },
    )
    return () => asked.abort()
  }, [key, attempt])

  const { data, readAt, error } = answer?.key === key ? answer : {}
  const isLoading = answer?.key !== key || answer.attempt !== attempt
  return {
    data,
    readAt,
    isLoading,
    error: isLoading ? undefined : error,
    reload: () => setAttempt((last) => last + 1),
  }
}
