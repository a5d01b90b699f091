import { Text, Textarea, type TextareaProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { getRemainingCharacters, getSmsCounter } from '../common/strings'

/** How many characters still fit into the text field above. Its line is always there, so that the page doesn't jump. */
export const RemainingCharacters = observer(function RemainingCharacters({
  text,
  maxLength,
}: {
  text: string
  maxLength: number
}) {
  const counter = getRemainingCharacters(text, maxLength)
  return (
    <Text size="xs" ta="right" mih="1lh" c={counter?.isWarning ? 'red' : 'dimmed'}>
      {counter?.text}
    </Text>
  )
})

interface LimitedTextareaProps extends Omit<TextareaProps, 'value' | 'onChange'> {
  value: string
  onChange: (text: string) => void
  maxLength: number
  /** Limits typing to `maxLength`. Otherwise the form refuses a longer text, because half of it could do harm. */
  isCut?: boolean
}

/** A text field of several lines with a maximum length. */
export const LimitedTextarea = observer(function LimitedTextarea({
  value,
  onChange,
  maxLength,
  isCut = false,
  ...textarea
}: LimitedTextareaProps) {
  return (
    <div>
      <Textarea
        autosize
        minRows={3}
        {...textarea}
        maxLength={isCut ? maxLength : undefined}
        value={value}
        onChange={(event) => onChange(event.currentTarget.value)}
      />
      <RemainingCharacters text={value} maxLength={maxLength} />
    </div>
  )
})

/** How long a text message is, and how many messages will be sent. */
export const SmsCounter = observer(function SmsCounter({
  text,
  receivers,
}: {
  text: string
  receivers: number
}) {
  return (
    <Text size="xs" c="dimmed">
      {getSmsCounter(text, receivers)}
    </Text>
  )
})
