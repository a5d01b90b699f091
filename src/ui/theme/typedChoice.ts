import type { KeyboardEvent } from 'react'

const mark = 'data-combobox-selected'

/** Unmarks all choices when a list opens: lists mark their first one even if their text changes without typing. */
const forgetMarks = () =>
  document.querySelectorAll(`[${mark}]`).forEach((choice) => choice.removeAttribute(mark))

/**
 * In an open list, Enter and Tab pick the choice that was found by typing, and Enter never submits the form. The list
 * also marks its first choice when the field is empty or still shows the chosen option, and so offers everything.
 * Nobody has asked for that choice, so the list just closes.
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
    // The list itself would pick by position, and a colleague's new client may have moved the marked choice down.
    event.stopPropagation()
    marked.click()
    return
  }
  event.stopPropagation()
  field.blur()
  field.focus()
}

/** For lists that are searched by typing. */
export const typedChoice = {
  selectFirstOptionOnChange: true,
  onDropdownOpen: forgetMarks,
  onKeyDownCapture: takeFound,
}
