import { TextInput, type TextInputProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useTypedText } from './useTypedText'

export interface TypedFieldProps extends Omit<TextInputProps, 'value' | 'defaultValue' | 'onChange'> {
  /** The path of the edited value in its form. */
  'data-path'?: string
  /** The current value as text. */
  text: string
  /** Takes the typed text, or returns why it can't be used: the text then stays with that reason, and nothing is saved. */
  onType: (typed: string) => string | null
}

/** A text field for a value that isn't stored as text: a number, a duration. */
export const TypedField = observer(function TypedField({ text, onType, ...input }: TypedFieldProps) {
  const { shown, type, take } = useTypedText(input['data-path'], text, onType)
  return (
    <TextInput
      autoComplete="off"
      {...input}
      {...shown}
      onChange={({ currentTarget }) => {
        type(currentTarget)
        // A readable value counts while the user types, so that a dialog asks before it closes and drops it.
        onType(currentTarget.value)
      }}
      onBlur={(event) => {
        take()
        input.onBlur?.(event)
      }}
      onKeyDown={(event) => event.key === 'Enter' && take()}
    />
  )
})
