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
  /** The value in force. */
  text: string
  /**
   * Told what was typed when the field is left, or Enter pressed. Answers why it can't be taken: the text then stays, marked
   * with the reason, and nothing is saved. Without it nothing can be typed.
   */
  onType?: (typed: string) => string | null
  /** What opens below the field. */
  children: (close: () => void) => ReactNode
}

/** A field into which a date or time is typed, or chosen from what opens when it is pressed. */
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

  // Where nothing can be typed, the keyboard goes into what has opened, and comes back.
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
          // Escape closes only what has opened, not the dialog around the field.
          data-mantine-stop-propagation={isOpen || undefined}
          onChange={(event) => type(event.currentTarget.value)}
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
              // It accepts the value; a form around the field isn't sent with what was half typed.
              event.preventDefault()
              take()
            }
            if (['Tab', 'Escape', 'Enter'].includes(event.key)) setOpen(false)
          }}
        />
      </Popover.Target>
      {/* A calendar just fits the narrowest phones. */}
      <Popover.Dropdown px={{ base: 'xs', xs: 'md' }}>{children(close)}</Popover.Dropdown>
    </Popover>
  )
})
