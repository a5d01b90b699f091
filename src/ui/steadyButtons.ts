import type { MouseEvent } from 'react'

/** The button or tick under the pointer. */
const buttonOf = ({ target }: MouseEvent) =>
  (target as Element).closest<HTMLElement>('button, label[for], [type=checkbox], [type=radio]')

/** What was last pressed. */
let pressed: HTMLElement | null = null

/**
 * Props for the element around the buttons and ticks below a field. Leaving the field can add or remove a message, which
 * moves them. So what is pressed gets the focus only when the mouse button is up: otherwise it would move away under the
 * pointer, and nothing would happen.
 */
export const steadyButtons = {
  onMouseDown(event: MouseEvent) {
    // Some buttons leave the focus in their field, such as the one that empties a list's field.
    if (event.isDefaultPrevented()) return
    pressed = buttonOf(event)
    if (pressed) event.preventDefault()
  },
  // A field keeps the focus while its value is picked below it, and Tab then goes on to the next one. Without a mouse, the focus
  // leaves the field all the same, so that the on-screen keyboard closes.
  onMouseUp(event: MouseEvent) {
    const isPicked = !event.currentTarget.contains(pressed) && matchMedia('(pointer: fine)').matches
    if (!isPicked && buttonOf(event) === pressed) pressed?.focus()
  },
}
