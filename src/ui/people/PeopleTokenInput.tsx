import { Combobox, Pill, PillsInput, Text, useCombobox } from '@mantine/core'
import { useDebouncedValue } from '@mantine/hooks'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { errorLines } from '../../common/errors'
import { request } from '../../common/http'
import { t } from '../../common/texts'
import type { SearchAnswer } from '../../model/user/SearchAnswer'
import { fieldMark } from '../fieldMark'
import { useLoaded } from '../useLoaded'
import { getPersonLabel, type Person } from './getPersonLabel'

type Answer = Person[] | Partial<Record<keyof SearchAnswer, Person[]>>

/** Runs one of the people searches. The combined one returns clients and carers separately. */
async function searchPeople(address: string, queryParam: string, term: string) {
  const question = `${address}?${queryParam}=${encodeURIComponent(term)}`
  const { data } = await request<Answer>(question, { lists: ['', 'clients', 'nurses'] })
  if (Array.isArray(data)) return data
  const typed = (_type: string, people: Person[] = []) => people.map((person) => ({ ...person, _type }))
  return [...typed('client', data.clients), ...typed('nurse', data.nurses)]
}

const isSamePerson = (one: Person, other: Person) => one.id === other.id && one._type === other._type

interface PeopleTokenInputProps {
  label: string
  value: Person[]
  onChange: (people: Person[]) => void
  /** The name that is being typed. Don't send anything while it is there, or that person would be left out. */
  typed: string
  onType: (typed: string) => void
  /** The address of the search: "nurses/search", "combined/search". */
  address: string
  queryParam?: string
  /** Shows mobile numbers, for text messages. People without one are faded. */
  showMobile?: boolean
  /** Returns false for people who are found but can't be chosen here. */
  isOffered?: (person: Person) => boolean
  hint?: string
  placeholder?: string
  /** For a field that appears later than its dialog, whose first focus is already elsewhere. */
  autoFocus?: boolean
}

/** Chooses people by searching for their names. */
export const PeopleTokenInput = observer(function PeopleTokenInput({
  label,
  value,
  onChange,
  typed,
  onType,
  address,
  queryParam = 'searchTerm',
  showMobile = false,
  isOffered = () => true,
  hint = t('clients.type in a search term'),
  placeholder,
  autoFocus,
}: PeopleTokenInputProps) {
  const [hasFocus, setFocus] = useState(false)
  const [term] = useDebouncedValue(typed.trim(), 300)
  const found = useLoaded(term, async () => (term ? searchPeople(address, queryParam, term) : []))
  const combobox = useCombobox({ onDropdownClose: () => combobox.resetSelectedOption() })
  const results = (found.data ?? []).filter(
    (person) => isOffered(person) && !value.some((chosen) => isSamePerson(chosen, person)),
  )

  function choose(index: number) {
    onChange([...value, results[index]!])
    onType('')
    // The list would cover what is below the field, such as the button that sends the message. Typing opens it again.
    combobox.closeDropdown()
  }

  function getNotice() {
    if (!typed.trim()) return hint
    if (found.isLoading || term !== typed.trim()) return t('clients.searching')
    if (found.error) return errorLines(found.error).join(' ')
    return results.length ? null : t('clients.no results')
  }
  const notice = getNotice()
  const forgotten = !hasFocus && typed.trim()

  return (
    <Combobox store={combobox} onOptionSubmit={(index) => choose(Number(index))}>
      <Combobox.DropdownTarget>
        <PillsInput
          label={label}
          {...fieldMark({ error: forgotten ? t('general.name not chosen', { name: forgotten }) : null })}
          onClick={() => combobox.openDropdown()}
          styles={{ input: { maxHeight: 200, overflowY: 'auto' } }}
        >
          <Pill.Group>
            {value.map((person) => (
              <Pill
                key={`${person._type}${person.id}`}
                withRemoveButton
                removeButtonProps={{ 'aria-label': t('functions.remove') }}
                onRemove={() => onChange(value.filter((chosen) => chosen !== person))}
                opacity={showMobile && !person.phonenumbers?.phoneMobile ? 0.75 : undefined}
              >
                {getPersonLabel(person, showMobile)}
              </Pill>
            ))}
            <Combobox.EventsTarget>
              <PillsInput.Field
                aria-label={label}
                autoFocus={autoFocus}
                placeholder={value.length ? undefined : placeholder}
                value={typed}
                onFocus={() => setFocus(true)}
                onBlur={() => {
                  setFocus(false)
                  combobox.closeDropdown()
                }}
                onChange={(event) => {
                  onType(event.currentTarget.value)
                  combobox.openDropdown()
                  combobox.updateSelectedOptionIndex()
                }}
                onKeyDown={(event) => {
                  // Holding the key deletes only the typed text.
                  if (event.key === 'Backspace' && !event.repeat && !typed) onChange(value.slice(0, -1))
                  // Tab picks a result too, or leaves the field if there is none.
                  if (event.key !== 'Enter' && (event.key !== 'Tab' || event.shiftKey || notice)) return
                  // Enter never submits the form around the field. If no result is marked, it picks the first one.
                  event.preventDefault()
                  const marked = combobox.getSelectedOptionIndex()
                  if (!notice && (marked < 0 || event.key === 'Tab')) choose(Math.max(marked, 0))
                }}
              />
            </Combobox.EventsTarget>
          </Pill.Group>
        </PillsInput>
      </Combobox.DropdownTarget>
      <Combobox.Dropdown>
        {notice ? (
          <Text p="sm" c="dimmed" role="status">
            {notice}
          </Text>
        ) : (
          <Combobox.Options aria-label={label} mah={260} style={{ overflowY: 'auto' }}>
            {results.map((person, index) => (
              <Combobox.Option key={`${person._type}${person.id}`} value={String(index)}>
                {getPersonLabel(person, showMobile)}
              </Combobox.Option>
            ))}
          </Combobox.Options>
        )}
      </Combobox.Dropdown>
    </Combobox>
  )
})
