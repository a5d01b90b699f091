import type { KeyboardEvent } from 'react'

const mark = 'data-combobox-selected'

/** Lists mark their first choice also when their text changes by itself: one that opens has nothing marked yet. */
const forgetMarks = () =>
  document.querySelectorAll(`[${mark}]`).forEach((choice) => choice.removeAttribute(mark))

/**
 * In an open list Enter and Tab take what the typed text has found, and Enter never sends the form. The first choice is marked too when
 * the field is empty, or has the text of what is chosen again and so offers all: nobody has asked for it then, and the list just closes.
 */
function takeFound(event: KeyboardEvent<HTMLInputElement>) {
  const { key, currentTarget: field } = event
  const list = document.getElementById(field.getAttribute('aria-controls') ?? '')
  if (!list || (key !== 'Enter' && key !== 'Tab')) return
  const marked = list.querySelector<HTMLElement>(`[${mark}]`)
  const isByArrowKeys = marked !== null && marked.id === field.getAttribute('aria-activedescendant')
  const chosen = list.querySelector('[data-combobox-active]')?.textContent.trim()
  const isChosenText = !field.readOnly && field.value === chosen
  const isAskedFor = isByArrowKeys || (field.value !== '' && !isChosenText)
  if (key === 'Tab') {
    if (field.value && isAskedFor) marked?.click()
    return
  }
  event.preventDefault()
  if (isAskedFor) {
    if (!marked || event.nativeEvent.isComposing) return
    // By itself the list would take the choice at the marked one's former place: a colleague's new client may have come in above.
    event.stopPropagation()
    marked.click()
    return
  }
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
