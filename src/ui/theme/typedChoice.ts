import type { KeyboardEvent } from 'react'

const mark = 'data-combobox-selected'

/** Lists mark their first choice also when their text changes by itself: one that opens has nothing marked yet. */
const forgetMarks = () =>
  document.querySelectorAll(`[${mark}]`).forEach((choice) => choice.removeAttribute(mark))

/**
 * In an open list Enter and Tab take what the typed text has found, and Enter never sends the form. In an emptied field the first choice
 * is marked too, but nobody has asked for it: the list just closes.
 */
function takeFound(event: KeyboardEvent<HTMLInputElement>) {
  const { key, currentTarget: field } = event
  const list = document.getElementById(field.getAttribute('aria-controls') ?? '')
  if (!list || (key !== 'Enter' && key !== 'Tab')) return
  const marked = list.querySelector<HTMLElement>(`[${mark}]`)
  if (key === 'Tab') {
    if (field.value) marked?.click()
    return
  }
  event.preventDefault()
  const isByArrowKeys = marked !== null && marked.id === field.getAttribute('aria-activedescendant')
  if (field.value || isByArrowKeys) return
  event.stopPropagation()
  field.blur()
  field.focus()
}

/** For lists in which choices are found by typing. */
export const typedChoice = {
  selectFirstOptionOnChange: true,
  onDropdownOpen: forgetMarks,
  onKeyDownCapture: takeFound,
}
