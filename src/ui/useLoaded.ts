import { useEffect, useRef, useState } from 'react'
import { now } from '../common/clock'
import { trackFault } from '../common/errorReports'

export interface Loaded<T> {
  /** What has been loaded. It stays while it loads again. */
  data: T | undefined
  /** When the request was sent: the data is at least that new. */
  readAt?: number
  isLoading: boolean
  /** Why the last attempt failed. */
  error: unknown
  reload: () => void
}

/**
 * Loads what a screen or panel shows. `key` identifies what is loaded, such as the client's id. When the key changes,
 * the old data disappears at once, so that nobody sees one client's data under another's name. A late answer for the
 * old key is ignored, and the signal can stop slow requests.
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
