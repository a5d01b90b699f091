import { Popover, TextInput, type TextInputProps } from '@mantine/core'
import { IconCalendar } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useContext, useEffect, useId, useState, type ReactNode } from 'react'
import { fieldMark } from './fieldMark'
import { makeUnreadTexts, setUnread, UnreadTextsContext } from './unreadTexts'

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
  const [typed, setTyped] = useState<string | null>(null)
  const [isOpen, setOpen] = useState(false)
  const [ownTexts] = useState(makeUnreadTexts)
  const texts = useContext(UnreadTextsContext) ?? ownTexts
  const id = useId()
  const name = input['data-path'] ?? id
  const kept = texts.get(name)
  const unread = kept?.over === text ? kept : undefined
  const isOutOfDate = !!kept && !unread
  // What no field shows any more must not hold up the save.
  useEffect(() => {
    if (isOutOfDate) setUnread(texts, name, null)
  }, [isOutOfDate, texts, name])
  // A field that only one dialog knows takes its text along; that of a form stays with the form.
  useEffect(() => () => setUnread(texts, id, null), [texts, id])

  function takeTyped() {
    if (typed === null) return
    const reason = typed === text ? null : onType?.(typed)
    setUnread(texts, name, reason ? { text: typed, reason, over: text } : null)
    setTyped(null)
  }

  /** What was chosen takes the place of what was typed. */
  function close() {
    setUnread(texts, name, null)
    setTyped(null)
    setOpen(false)
  }

  return (
    <Popover opened={isOpen} onChange={setOpen} position="bottom-start" withArrow={false} withRoles={false}>
      <Popover.Target>
        <TextInput
          leftSection={<IconCalendar size={18} />}
          autoComplete="off"
          {...input}
          {...(unread && { ...fieldMark({ error: unread.reason }), 'data-unread': true })}
          readOnly={!onType || input.readOnly}
          value={typed ?? unread?.text ?? text}
          // Escape closes only what has opened, not the dialog around the field.
          data-mantine-stop-propagation={isOpen || undefined}
          onChange={(event) => setTyped(event.currentTarget.value)}
          onClick={() => setOpen(!input.readOnly)}
          onBlur={(event) => {
            takeTyped()
            input.onBlur?.(event)
          }}
          onKeyDown={(event) => {
            if (event.key === 'ArrowDown') setOpen(!input.readOnly)
            if (event.key === 'Enter') takeTyped()
            if (['Tab', 'Escape', 'Enter'].includes(event.key)) setOpen(false)
          }}
        />
      </Popover.Target>
      {/* A calendar just fits the narrowest phones. */}
      <Popover.Dropdown px={{ base: 'xs', xs: 'md' }}>{children(close)}</Popover.Dropdown>
    </Popover>
  )
})
