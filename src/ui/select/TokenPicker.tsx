import { Combobox, Pill, PillsInput, type PillsInputProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { t } from '../../common/texts'
import { useChoices } from './useChoices'
import type { Choice } from './findMeant'
import { PillsTarget } from './targets'
import classes from './select.module.css'

interface TokenPickerProps<Id extends number | string> extends Omit<PillsInputProps, 'value' | 'onChange'> {
  /** The path of the edited value in its form. */
  'data-path'?: string
  /** The choices in the order of the list. A chosen id that isn't among them is kept, but not shown. */
  choices: readonly (Choice & { value: Id })[]
  /** Draws a token, if the text of the choice isn't enough. */
  drawToken?: (choice: Choice & { value: Id }) => ReactNode
  value: readonly Id[]
  onChange: (ids: Id[]) => void
}

/** Chooses several items of a list, which the user can search by typing. Each of them becomes a token. */
export const TokenPicker = observer(function TokenPicker<Id extends number | string>({
  'data-path': path,
  choices,
  drawToken = ({ label }) => label,
  value,
  onChange,
  onBlur,
  ...input
}: TokenPickerProps<Id>) {
  const tokens = value.flatMap((id) => choices.find((choice) => choice.value === id) ?? [])
  const remove = ({ value: id }: Choice) => onChange(value.filter((one) => one !== id))
  const { list, shown, field, dropdown } = useChoices({
    path,
    text: '',
    choices,
    isChosen: (choice) => value.includes(choice.value),
    isMultiple: true,
    onChoose: ({ value: id }) => onChange([...value, id]),
    name: String(input.label),
  })
  const { value: typed, 'data-unread': isUnread, ...marks } = shown
  return (
    <Combobox store={list}>
      <Combobox.DropdownTarget refProp="fieldRef">
        <PillsTarget {...input} {...marks} onClick={() => list.openDropdown()}>
          <Pill.Group>
            {tokens.map((token) => (
              <Pill
                key={token.value}
                withRemoveButton
                removeButtonProps={{ 'aria-label': t('functions.remove') }}
                onRemove={() => remove(token)}
              >
                {drawToken(token)}
              </Pill>
            ))}
            <PillsInput.Field
              className={classes.search}
              data-path={path}
              data-unread={isUnread}
              value={typed}
              {...field}
              onBlur={(event) => {
                field.onBlur()
                onBlur?.(event)
              }}
              onKeyDown={(event) => {
                // Holding the key deletes only the typed text.
                const isPressed = event.key === 'Backspace' && !event.repeat
                if (isPressed && !typed && tokens.length) remove(tokens.at(-1)!)
                field.onKeyDown(event)
              }}
            />
          </Pill.Group>
        </PillsTarget>
      </Combobox.DropdownTarget>
      {dropdown}
    </Combobox>
  )
})
