import { useEffect, useRef } from 'react'

/** Whether the component is still on the screen, for work that ends later. */
export function useIsShown() {
  const isShown = useRef(false)
  useEffect(() => {
    isShown.current = true
    return () => void (isShown.current = false)
  }, [])
  return isShown
}
