import { useLayoutEffect } from 'react'

type Mark = 'form' | 'locked' | 'menu' | 'officeBar' | 'phonePage' | 'warning'

/**
 * Marks the page with `data-<mark>` while something shows, for styles of what is outside it. `:root:has(...)` would need no
 * mark, but would make the browser search the whole page at each change: the planning board was half as fast with it.
 */
export function usePageMark(mark: Mark, isShown = true) {
  useLayoutEffect(() => {
    if (!isShown) return
    const { dataset } = document.documentElement
    // Two forms can show at once.
    const count = (change: number) => Number(dataset[mark] ?? 0) + change
    dataset[mark] = String(count(1))
    return () => {
      if (count(-1)) dataset[mark] = String(count(-1))
      else delete dataset[mark]
    }
  }, [mark, isShown])
}
