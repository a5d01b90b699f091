import { useLoaded, type Loaded } from './useLoaded'
import { useRefresh } from './useRefresh'

/** Like `useLoaded`, for what colleagues change while it is on show: it is loaded again every few minutes. */
export function useFresh<T>(key: string | number, load: (signal: AbortSignal) => Promise<T>): Loaded<T> {
  const loaded = useLoaded(key, load)
  useRefresh(loaded.reload)
  return loaded
}
