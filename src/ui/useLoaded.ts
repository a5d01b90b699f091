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
 * goes at once, so nobody sees one client's data under another's name, and a late answer to the old question is ignored.
 */
export function useLoaded<T>(key: string | number, load: () => Promise<T>): Loaded<T> {
  const [answer, setAnswer] = useState<{ key: typeof key; attempt: number; data?: T; error?: unknown }>()
  const [attempt, setAttempt] = useState(0)
  const latestLoad = useRef(load)
  useEffect(() => {
    latestLoad.current = load
  })
  useEffect(() => {
    let isAsked = true
    latestLoad.current().then(
      (data) => isAsked && setAnswer({ key, attempt, data }),
      (error: unknown) => {
        if (!isAsked) return
        trackFault(error)
        setAnswer((last) => ({ key, attempt, data: last?.key === key ? last.data : undefined, error }))
      },
    )
    return () => {
      isAsked = false
    }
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
