import { flushSync } from 'react-dom'

/**
 * Makes what was typed count, as if the user had left the field: a date is read then, and a mobile number gets its country
 * code. Escape and Enter alone don't take the focus away.
 */
export function leaveField() {
  const field = document.activeElement as HTMLElement | null
  flushSync(() => field?.blur())
  field?.focus({ preventScroll: true })
}
