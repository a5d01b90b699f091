import type { FocusEvent, KeyboardEvent } from 'react'

const mark = 'data-combobox-selected'

/** The open list of a field. */
const listOf = (field: HTMLInputElement) => document.getElementById(field.getAttribute('aria-controls') ?? '')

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
  const list = listOf(field)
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

/**
 * Picks what was typed when the user clicks elsewhere, such as on Save, if it can only mean one choice: the only one found, or an exact
 * match. Without this the list would close and restore the former choice.
 */
function takeMeant(field: HTMLInputElement, pressed: Node) {
  const list = listOf(field)
  const typed = field.value.trim().toLowerCase()
  if (!list || !typed || field.readOnly || field === pressed || list.contains(pressed)) return
  const found = [...list.querySelectorAll<HTMLElement>('[role="option"]')]
  const [meant, other] =
    found.length > 1 ? found.filter((one) => one.textContent.trim().toLowerCase() === typed) : found
  // Clicking the current choice would clear it.
  if (!other && !meant?.matches('[data-combobox-active]')) meant?.click()
}

/** Watches clicks outside the field, because they close its list before the field loses the focus. */
function watchPresses({ currentTarget: field }: FocusEvent<HTMLInputElement>) {
  const watching = new AbortController()
  const { signal } = watching
  document.addEventListener('pointerdown', ({ target }) => takeMeant(field, target as Node), {
    capture: true,
    signal,
  })
  field.addEventListener('blur', () => watching.abort(), { signal })
}

/** For lists that are searched by typing. */
export const typedChoice = {
  selectFirstOptionOnChange: true,
  onDropdownOpen: forgetMarks,
  onKeyDownCapture: takeFound,
  onFocusCapture: watchPresses,
}
