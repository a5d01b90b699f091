import { Combobox, useCombobox } from '@mantine/core'
import { IconCheck } from '@tabler/icons-react'
import { useId, useState, type ChangeEvent, type KeyboardEvent, type ReactNode } from 'react'
import { holdsWords } from '../../common/search'
import { t } from '../../common/texts'
import { useTypedText } from '../useTypedText'
import { findMeant, type Choice } from './findMeant'
import classes from './select.module.css'

export interface ChoicesProps {
  /** Returns a check of whether a choice is meant by the typed text. By default its label contains all typed words. */
  findBy?: (typed: string) => (label: string) => boolean
  /** Says what to type instead, if the typed text means none of the choices, or several. */
  explain?: (typed: string) => string
  /** Shown in the list if it has no such choice. */
  nothingFoundMessage?: ReactNode
}

interface ChoicesOptions<C extends Choice> extends ChoicesProps {
  /** The path of the edited value in its form. */
  path: string | undefined
  /** The text of the current choice. Empty in a field that can have several choices. */
  text: string
  choices: readonly C[]
  isChosen: (choice: C) => boolean
  /** The user can choose several. The list then stays open, and leaves out what is already chosen. */
  isMultiple?: boolean
  onChoose: (choice: C) => void
  /** Called when the user has emptied the field. Without it there must always be a choice. */
  onEmpty?: () => void
  /** The name of the list for screen readers. */
  name: string
  drawChoice?: (choice: C) => ReactNode
}

/** Keeps the marked choice in sight. Only the list scrolls: it may not be in its place yet, and the page would jump. */
function scrollThere(option: HTMLElement | null) {
  const list = option?.closest('[role=listbox]')
  if (!list) return
  const [one, all] = [option!.getBoundingClientRect(), list.getBoundingClientRect()]
  list.scrollTop += Math.min(0, one.top - all.top) + Math.max(0, one.bottom - all.bottom)
}

/**
 * A list that is searched by typing. The typed text counts like a typed date: Enter and Tab take the marked choice, and
 * leaving the field takes the only one that is meant. Any other text stays in the field with the reason, and nothing is
 * saved.
 */
export function useChoices<C extends Choice>({
  path,
  text,
  choices,
  isChosen,
  isMultiple = false,
  onChoose,
  onEmpty,
  name,
  findBy = holdsWords,
  explain,
  nothingFoundMessage,
  drawChoice = ({ label }) => label,
}: ChoicesOptions<C>) {
  const take = (choice: C) => isChosen(choice) || onChoose(choice)
  const typed = useTypedText(path, text, (written) => {
    if (!written.trim()) {
      onEmpty?.()
      return null
    }
    const meant = findMeant(choices, written, findBy(written))
    if (!meant) return explain?.(written) ?? t('general.name not chosen', { name: written.trim() })
    take(meant)
    return null
  })
  const { shown } = typed
  /** As long as the field shows the current choice, the list offers all of them. */
  const isTyped = shown.value !== text
  const search = isTyped ? shown.value.trim() : ''
  const isFound = search ? findBy(search) : () => true
  const found = choices.filter((choice) => isFound(choice.label) && !(isMultiple && isChosen(choice)))

  const [isOpen, setOpen] = useState(false)
  // Marks the choice that the typed text means, the first one found, or else the current one, until the arrow keys reach
  // another. It stays marked when a colleague's new client moves it down.
  const state = `${isOpen} ${shown.value}`
  const [marked, setMarked] = useState<{ state: string; value?: C['value'] }>({ state: '' })
  if (marked.state !== state) {
    const isEmptied = !shown.value && onEmpty
    const current = isEmptied ? undefined : found.find(isChosen)
    const first = search ? (findMeant(found, search, isFound) ?? found[0]) : current
    setMarked({ state, value: first?.value })
  }
  const markedIndex = found.findIndex(({ value }) => value === marked.value)
  const markedChoice = isOpen ? found[markedIndex] : undefined

  function choose(choice: C) {
    take(choice)
    typed.forget()
    if (!isMultiple) setOpen(false)
  }

  const id = useId()
  const idOf = ({ value }: C) => `${id}${value}`
  const list = useCombobox({ opened: isOpen, onOpenedChange: setOpen })
  const hasChoices = isOpen && found.length > 0

  const draw = (choice: C) => {
    const isMarked = choice.value === marked.value
    return (
      // Mantine's own option is slow to draw, and there may be a thousand clients.
      <div
        key={choice.value}
        id={idOf(choice)}
        ref={isMarked ? scrollThere : undefined}
        role="option"
        aria-selected={isChosen(choice)}
        data-combobox-selected={isMarked || undefined}
        className={`${Combobox.classes.option} ${classes.choice}`}
        onClick={() => choose(choice)}
      >
        {drawChoice(choice)}
        {isChosen(choice) && <IconCheck className={classes.check} size={16} aria-hidden />}
      </div>
    )
  }
  const headings = [...new Set(found.map(({ heading }) => heading))]

  return {
    list,
    shown,
    clear() {
      onEmpty?.()
      typed.forget()
    },
    /** Props for the input. */
    field: {
      role: 'combobox',
      autoComplete: 'off',
      'aria-expanded': hasChoices,
      'aria-controls': hasChoices ? id : undefined,
      'aria-activedescendant': markedChoice && idOf(markedChoice),
      // Escape closes only the list, not the dialog around the field.
      'data-mantine-stop-propagation': isOpen || undefined,
      onChange({ currentTarget: input }: ChangeEvent<HTMLInputElement>) {
        typed.type(input)
        if (document.activeElement === input) setOpen(true)
      },
      // Save puts the focus into a field whose text means no choice. The list shows what there is to choose.
      onFocus: () => isTyped && setOpen(true),
      onBlur() {
        typed.take()
        setOpen(false)
      },
      // On-screen keyboards send no `code`, which Mantine's own handling of these keys relies on.
      onKeyDown(event: KeyboardEvent) {
        const { key, keyCode } = event
        // The key belongs to an open menu of accents, or to a text that is still being composed.
        if (keyCode === 229) return
        if (key === 'ArrowDown' || key === 'ArrowUp') {
          event.preventDefault()
          const next =
            key === 'ArrowDown'
              ? (found[markedIndex + 1] ?? found[0])
              : found.at(Math.max(markedIndex, 0) - 1)
          // The key that opens the list marks nothing yet.
          if (isOpen) setMarked({ state, value: next?.value })
          else setOpen(true)
        }
        if (key === 'Escape') {
          typed.forget()
          setOpen(false)
        }
        if (key === 'Tab' && markedChoice) choose(markedChoice)
        if (key !== 'Enter') return
        // Enter never submits the form around the field.
        event.preventDefault()
        if (markedChoice) return choose(markedChoice)
        typed.take()
        // A text that means no choice keeps the list open, and Escape then brings back the former choice.
        if (!search) setOpen(false)
      },
    },
    dropdown: isOpen && (
      // A click beside the choices, or on a link, leaves the focus in the field. Otherwise the list would close.
      <Combobox.Dropdown onMouseDown={(event) => event.preventDefault()}>
        {hasChoices ? (
          <Combobox.Options id={id} className={classes.choices} aria-label={name}>
            {headings.map((heading) => {
              const options = found.filter((choice) => choice.heading === heading).map(draw)
              return heading ? (
                <Combobox.Group key={heading} label={heading}>
                  {options}
                </Combobox.Group>
              ) : (
                options
              )
            })}
          </Combobox.Options>
        ) : (
          <Combobox.Empty role="status">
            {nothingFoundMessage ??
              (search
                ? (explain?.(search) ??
                  t('selectpicker.no results found for').replace('{0}', () => `"${search}"`))
                : t('clients.no results'))}
          </Combobox.Empty>
        )}
      </Combobox.Dropdown>
    ),
  }
}
