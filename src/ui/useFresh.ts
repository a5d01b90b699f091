import { useLoaded, type Loaded } from './useLoaded'
import { useRefresh } from './useRefresh'

/** Like `useLoaded`, but loads again every few minutes, for data that colleagues change while it is on the screen. */
export function useFresh<T>(key: string | number, load: (signal: AbortSignal) => Promise<T>): Loaded<T> {
  const loaded = useLoaded(key, load)
  useRefresh(loaded.reload)
  return loaded
}
