import { TextInput, type TextInputProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useTypedText } from './useTypedText'

export interface TypedFieldProps extends Omit<TextInputProps, 'value' | 'defaultValue' | 'onChange'> {
  /** The path of the edited value in its form. */
  'data-path'?: string
  /** The value in force. */
  text: string
  /** Takes what was typed, or answers why it can't: the text then stays, marked with the reason, and nothing is saved. */
  onType: (typed: string) => string | null
}

/** A field for what is typed as text and held as something else: a number, a length of time. */
export const TypedField = observer(function TypedField({ text, onType, ...input }: TypedFieldProps) {
  const { shown, type, take } = useTypedText(input['data-path'], text, onType)
  return (
    <TextInput
      autoComplete="off"
      {...input}
      {...shown}
      onChange={({ currentTarget }) => {
        type(currentTarget.value)
        // What can be read counts at once, so that a dialog asks before it closes over it.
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
