import { Button, Group } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { dirtyState } from '../../common/dirty'
import { isNotThere } from '../../common/errors'
import { getLengthProblem } from '../../common/strings'
import { t } from '../../common/texts'
import type { Message } from '../../model/message/Message'
import { AlertArea } from '../../ui/AlertArea'
import { LimitedTextarea } from '../../ui/TextCounter'
import { useAction } from '../../ui/useAction'
import { maxMessageLength } from './Composer'

/** The author's new text of a message, which stays while the row is closed. The message changes once the back end accepts it. */
export function useNewText(message: Message) {
  /** Null while nobody edits the message. */
  const [text, setText] = useState<string | null>(null)
  /** A colleague has deleted the message. The typed text stays readable until the author cancels. */
  const [isGone, setGone] = useState(false)
  async function save() {
    try {
      await message.save({ value: text! }, { wait: true })
      // Unless the author has closed the row, opened it again and typed on.
      setText((latest) => (latest === text ? null : latest))
    } catch (error) {
      if (!isNotThere(error)) throw error
      setGone(true)
    }
  }
  const isChanged = text !== null && text !== message.get('value')
  useEffect(() => {
    if (!isChanged) return
    // Ask before the user leaves the page.
    dirtyState.hold(message)
    return () => dirtyState.markClean(message)
  }, [isChanged, message])
  return { text, setText, isChanged, isGone, save }
}

interface MessageEditorProps {
  edited: ReturnType<typeof useNewText>
  onCancel: () => void
}

export const MessageEditor = observer(function MessageEditor({ edited, onCancel }: MessageEditorProps) {
  const { setText, isChanged, isGone } = edited
  const saving = useAction(edited.save)
  const text = edited.text ?? ''
  const lengthProblem = isChanged ? getLengthProblem(text, maxMessageLength) : null
  return (
    <>
      <LimitedTextarea
        aria-label={t('messages.message')}
        data-autofocus
        maxLength={maxMessageLength}
        error={lengthProblem}
        value={text}
        onChange={setText}
        disabled={saving.isRunning}
      />
      <AlertArea>{isGone ? t('clients.diary.deleted already') : saving.failure}</AlertArea>
      <Group gap="sm">
        <Button variant="default" disabled={saving.isRunning} onClick={onCancel}>
          {t('functions.cancel')}
        </Button>
        <Button
          disabled={isGone || !text.trim() || lengthProblem !== null}
          loading={saving.isRunning}
          onClick={() => void saving.run()}
        >
          {t('functions.save')}
        </Button>
      </Group>
    </>
  )
})
