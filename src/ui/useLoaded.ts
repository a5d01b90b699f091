import { useEffect, useRef, useState } from 'react'
import { trackFault } from '../common/errorReports'

export interface Loaded<T> {
  /** What is there; it stays while it loads again. */
  data: T | undefined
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
  const [answer, setAnswer] = useState<{ key: typeof key; attempt: number; data?: T; error?: unknown }>()
  const [attempt, setAttempt] = useState(0)
  const latestLoad = useRef(load)
  useEffect(() => {
    latestLoad.current = load
  })
  useEffect(() => {
    const asked = new AbortController()
    const { signal } = asked
    latestLoad.current(signal).then(
      (data) => !signal.aborted && setAnswer({ key, attempt, data }),
      (error: unknown) => {
        if (signal.aborted) return
        trackFault(error)
        setAnswer((last) => ({ key, attempt, data: last?.key === key ? last.data : undefined, error }))
      },
    )
    return () => asked.abort()
  }, [key, attempt])

  const { data, error } = answer?.key === key ? answer : {}
  const isLoading = answer?.key !== key || answer.attempt !== attempt
  return {
    data,
    isLoading,
    error: isLoading ? undefined : error,
    reload: () => setAttempt((last) => last + 1),
  }
}
