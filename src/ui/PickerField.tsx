import { Popover, TextInput, type TextInputProps } from '@mantine/core'
import { IconCalendar } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState, type ReactNode } from 'react'
import { useTypedText } from './useTypedText'

export interface PickerFieldProps extends Omit<
  TextInputProps,
  'value' | 'defaultValue' | 'onChange' | 'children'
> {
  /** The path of the edited value in its form. */
  'data-path'?: string
  /** The current value as text. */
  text: string
  /**
   * Called with the typed text when the user leaves the field or presses Enter. Returns why the text can't be used: it
   * then stays in the field with that reason, and nothing is saved. Without `onType` the user can't type.
   */
  onType?: (typed: string) => string | null
  /** The picker that opens below the field. */
  children: (close: () => void) => ReactNode
}

/** A field for a date or time: the user types it, or picks it from what opens below. */
export const PickerField = observer(function PickerField({
  text,
  onType,
  children,
  ...input
}: PickerFieldProps) {
  const [isOpen, setOpen] = useState(false)
  const { shown, type, take, forget } = useTypedText(input['data-path'], text, onType)

  function close() {
    forget()
    setOpen(false)
  }

  // When typing isn't possible, the focus moves into the picker and returns afterwards.
  const isOnlyChosen = !onType

  return (
    <Popover
      opened={isOpen}
      onChange={setOpen}
      position="bottom-start"
      withArrow={false}
      withRoles={false}
      trapFocus={isOnlyChosen}
      returnFocus={isOnlyChosen}
    >
      <Popover.Target>
        <TextInput
          leftSection={<IconCalendar size={18} />}
          autoComplete="off"
          {...input}
          {...shown}
          readOnly={!onType || input.readOnly}
          // Escape closes only the picker, not the dialog around the field.
          data-mantine-stop-propagation={isOpen || undefined}
          onChange={(event) => type(event.currentTarget)}
          onClick={() => setOpen(!input.readOnly)}
          onBlur={(event) => {
            take()
            input.onBlur?.(event)
          }}
          onKeyDown={(event) => {
            if (isOnlyChosen && ['ArrowDown', 'Enter', ' '].includes(event.key)) {
              event.preventDefault()
              setOpen(!input.readOnly)
              return
            }
            if (event.key === 'ArrowDown') setOpen(!input.readOnly)
            if (event.key === 'Enter') {
              // Enter accepts the value. It must not submit a form around the field with half-typed text.
              event.preventDefault()
              take()
            }
            if (['Tab', 'Escape', 'Enter'].includes(event.key)) setOpen(false)
          }}
        />
      </Popover.Target>
      {/* A calendar only just fits on the narrowest phones. */}
      <Popover.Dropdown px={{ base: 'xs', xs: 'md' }}>{children(close)}</Popover.Dropdown>
    </Popover>
  )
})
