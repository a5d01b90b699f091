import type { FocusEvent, KeyboardEvent } from 'react'

const mark = 'data-combobox-selected'

/** The open list of a field. */
const listOf = (field: HTMLInputElement) => document.getElementById(field.getAttribute('aria-controls') ?? '')

/** Unmarks all choices when a list opens: lists mark their first one even if their text changes without typing. */
const forgetMarks = () =>
  document.querySelectorAll(`[${mark}]`).forEach((choice) => choice.removeAttribute(mark))

/** Closes the list. The field then shows the chosen option again. */
function closeList(field: HTMLInputElement) {
  field.blur()
  field.focus()
}

/**
 * In an open list, Enter and Tab pick the choice that was found by typing, and Enter never submits the form. The list
 * also marks its first choice when the field is empty or still shows the chosen option, and so offers everything.
 * Nobody has asked for that choice, so the list just closes. Escape drops what was typed: if it stayed in the field, it
 * would look like the choice that is going to be saved.
 */
function takeFound(event: KeyboardEvent<HTMLInputElement>) {
  const { key, currentTarget: field } = event
  const list = listOf(field)
  if (list && key === 'Escape') closeList(field)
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
  closeList(field)
}

/**
 * Picks what was typed when the user clicks elsewhere, such as on Save, if it can only mean one choice: the only one
 * found, or an exact match. Without this the list would close and restore the former choice. Returns false if the text
 * means no choice, or one of several.
 */
function takeMeant(field: HTMLInputElement, pressed: Node) {
  const list = listOf(field)
  if (!list || field.readOnly || field === pressed || list.contains(pressed)) return true
  const typed = field.value.trim().toLowerCase()
  // An empty field removes its choice, unless it has no button for that: then there must always be one.
  if (!typed)
    return !list.querySelector('[data-combobox-active]') || !!field.parentElement?.querySelector('button')
  const found = [...list.querySelectorAll<HTMLElement>('[role="option"]')]
  const meant =
    found.length > 1 ? found.filter((one) => one.textContent.trim().toLowerCase() === typed) : found
  // Clicking the current choice would clear it.
  if (meant.some((one) => one.matches('[data-combobox-active]'))) return true
  // A list with several choices hides those that are already chosen. They stand beside the field.
  const beside = [...(field.parentElement?.children ?? [])]
  if (!meant.length && beside.some((one) => one.textContent.trim().toLowerCase() === typed)) return true
  if (meant.length !== 1) return false
  meant[0]!.click()
  return true
}

function drop(event: Event) {
  event.preventDefault()
  event.stopPropagation()
}

/** The pressed Save button. It doesn't count while it is disabled: the choice that was typed may enable it. */
const saveOf = ({ target }: Event) => (target as Element).closest<HTMLElement>('[type=submit]:enabled')

/**
 * Watches clicks outside the field, because they close its list before the field loses the focus. While Save is pressed,
 * the list stays open. If the typed text then means no single choice, nothing is saved: it would be the former choice.
 * The list shows what there is to choose.
 */
function watchPresses({ currentTarget: field }: FocusEvent<HTMLInputElement>) {
  const watching = new AbortController()
  const { signal } = watching
  const watch = (type: string, listen: (event: UIEvent) => void) =>
    document.addEventListener(type, listen as EventListener, { capture: true, signal })
  const take = ({ target }: Event) => takeMeant(field, target as Node)
  watch('pointerdown', (event) => saveOf(event) ?? take(event))
  watch('touchstart', (event) => saveOf(event) && event.stopPropagation())
  watch('mousedown', (event) => saveOf(event) && drop(event))
  watch('click', (event) => {
    const save = saveOf(event)
    if (!save) return
    if (take(event)) {
      // Enter in the field clicks Save too, with a `detail` of 0, and the focus stays in the field.
      if (event.detail) save.focus()
      return
    }
    drop(event)
    field.scrollIntoView({ block: 'nearest' })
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
