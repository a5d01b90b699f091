import type { MouseEvent } from 'react'

const buttonOf = ({ target }: MouseEvent) => (target as Element).closest('button')

/** The button that was last pressed. */
let pressed: HTMLElement | null = null

/**
 * Props for the element around the buttons below a field. Leaving the field can add or remove a message, which moves
 * the buttons. So a pressed button gets the focus only with the click: otherwise it would move away under the pointer,
 * and nothing would happen.
 */
export const steadyButtons = {
  onMouseDown(event: MouseEvent) {
    // Some buttons leave the focus in their field, such as the one that empties a list's field.
    if (event.isDefaultPrevented()) return
    pressed = buttonOf(event)
    if (pressed) event.preventDefault()
  },
  // Enter in a field clicks Save too, with a `detail` of 0, and the focus stays in the field.
  onClickCapture: (event: MouseEvent) => event.detail > 0 && buttonOf(event) === pressed && pressed?.focus(),
}
