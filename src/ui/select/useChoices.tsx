import { Combobox, useCombobox } from '@mantine/core'
import { IconCheck } from '@tabler/icons-react'
import { useEffect, useLayoutEffect, type ChangeEvent, type KeyboardEvent, type ReactNode } from 'react'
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
  /** The text of the current choice. */
  text: string
  choices: readonly C[]
  isChosen: (choice: C) => boolean
  /** The list leaves out what is already chosen. */
  hidesChosen?: boolean
  onChoose: (choice: C) => void
  /** Called when the user has emptied the field. Without it there must always be a choice. */
  onEmpty?: () => void
  /** The name of the list for screen readers. */
  name: string
  drawChoice?: (choice: C) => ReactNode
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
  hidesChosen = false,
  onChoose,
  onEmpty,
  name,
  findBy = holdsWords,
  explain,
  nothingFoundMessage,
  drawChoice = ({ label }) => label,
}: ChoicesOptions<C>) {
  function read(typed: string) {
    if (!typed.trim()) {
      onEmpty?.()
      return null
    }
    const meant = findMeant(choices, typed, findBy(typed))
    if (meant) onChoose(meant)
    else return explain?.(typed) ?? t('general.name not chosen', { name: typed.trim() })
    return null
  }
  const { shown, type, take, forget } = useTypedText(path, text, read)
  /** As long as the field shows the current choice, the list offers all of them. */
  const isTyped = shown.value !== text
  const search = isTyped ? shown.value.trim() : ''
  const isFound = search ? findBy(search) : () => true
  const found = choices.filter((choice) => isFound(choice.label) && !(hidesChosen && isChosen(choice)))

  const list = useCombobox({ onDropdownClose: () => list.resetSelectedOption() })
  const { dropdownOpened: isOpen, selectFirstOption, resetSelectedOption, updateSelectedOptionIndex } = list
  // Typing marks the first choice that is found.
  useEffect(() => {
    if (!isOpen) return
    resetSelectedOption()
    if (search) selectFirstOption()
    else updateSelectedOptionIndex('active', { scrollIntoView: true })
  }, [isOpen, isTyped, search, selectFirstOption, resetSelectedOption, updateSelectedOptionIndex])
  // The same choice stays marked when a colleague's new client moves it down.
  const order = found.map(({ value }) => value).join()
  useLayoutEffect(() => {
    // At once, as Enter may follow.
    const options = [...document.querySelectorAll(`#${list.listId} [role=option]`)]
    updateSelectedOptionIndex(options.findIndex((option) => option.hasAttribute('data-combobox-selected')))
  }, [order, list.listId, updateSelectedOptionIndex])

  // An emptied field has no choice any more, unless there must be one.
  const isEmptied = !shown.value && onEmpty
  const drawn = (some: readonly C[]) =>
    some.map((choice) => {
      const isCurrent = !isEmptied && isChosen(choice)
      return (
        <Combobox.Option
          key={choice.value}
          value={String(choice.value)}
          active={isCurrent}
          aria-selected={isCurrent}
          className={classes.choice}
        >
          {isCurrent && <IconCheck size={16} aria-hidden />}
          {drawChoice(choice)}
        </Combobox.Option>
      )
    })
  const headings = [...new Set(found.map(({ heading }) => heading))]

  return {
    list,
    shown,
    choose(value: string) {
      onChoose(choices.find((choice) => String(choice.value) === value)!)
      forget()
    },
    clear() {
      onEmpty?.()
      forget()
    },
    /** Props for the input. */
    events: {
      onChange({ currentTarget: input }: ChangeEvent<HTMLInputElement>) {
        type(input)
        if (document.activeElement === input) list.openDropdown()
      },
      // Save puts the focus into a field whose text means no choice. The list shows what there is to choose.
      onFocus: () => search && list.openDropdown(),
      onBlur() {
        take()
        list.closeDropdown()
      },
      onKeyDown(event: KeyboardEvent) {
        if (event.key === 'Escape') forget()
        if (event.key === 'Tab' && shown.value) list.clickSelectedOption()
        if (event.key !== 'Enter') return
        // The list takes the marked choice by itself. Enter never submits the form around the field.
        event.preventDefault()
        if (list.getSelectedOptionIndex() >= 0) return
        take()
        if (!search) list.closeDropdown()
      },
    },
    dropdown: isOpen && (
      <Combobox.Dropdown>
        <Combobox.Options className={classes.choices} aria-label={name}>
          {headings.map((heading) => {
            const options = drawn(found.filter((choice) => choice.heading === heading))
            return heading ? (
              <Combobox.Group key={heading} label={heading}>
                {options}
              </Combobox.Group>
            ) : (
              options
            )
          })}
          {!found.length && (
            <Combobox.Empty>
              {nothingFoundMessage ??
                explain?.(search) ??
                t('selectpicker.no results found for').replace('{0}', () => `"${search}"`)}
            </Combobox.Empty>
          )}
        </Combobox.Options>
      </Combobox.Dropdown>
    ),
  }
}
