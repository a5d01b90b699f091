import { Textarea, TextInput } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import { errorLines } from '../../common/errors'
import { request, RequestError } from '../../common/http'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { AlertArea } from '../../ui/AlertArea'
import { Dialog } from '../../ui/dialog'
import { GENERAL_ERROR } from './refusals'

const longestMessage = 1000

/** The sender as the receiver reads it: the typed name, then the signed-in user's in parentheses. */
function sender(name: string) {
  const fullName = vl.user?.getFullName()
  return fullName ? `${name} (${fullName})` : name
}

function failureOf(error: unknown) {
  const reason = error instanceof RequestError && error.responseJSON?.errors?.[GENERAL_ERROR]
  return typeof reason === 'string' ? [reason] : errorLines(error)
}

interface FeedbackProps {
  /** Called when the form is closed. */
  onRemoved: () => void
}

/** Sends a message about the app to its makers, with or without a sign-in. */
export const Feedback = observer(function Feedback({ onRemoved }: FeedbackProps) {
  const [name, setName] = useState('')
  const [message, setMessage] = useState('')
  const [isSending, setIsSending] = useState(false)
  const [outcome, setOutcome] = useState<{ isSent: boolean; text: string[] }>()
  const sending = useRef<AbortController>(null)

  function close() {
    sending.current?.abort()
    onRemoved()
  }

  async function send() {
    sending.current = new AbortController()
    setIsSending(true)
    setOutcome(undefined)
    const form = {
      user: sender(name),
      company: vl.settingsStored() ? vl.settings().getCustomerName() : 'Not logged in',
      message,
      knownUserId: localStorage.getItem('lastUserAuthId') ?? '',
    }
    try {
      await request('sendFeedback', { method: 'POST', form, signal: sending.current.signal })
      setName('')
      setMessage('')
      setOutcome({ isSent: true, text: [t('messages.feedback sent')] })
    } catch (error) {
      setOutcome({ isSent: false, text: failureOf(error) })
    }
    setIsSending(false)
    return false
  }

  return (
    <Dialog
      title={t('general.give feedback')}
      action={t('functions.send')}
      hasTyped={message !== ''}
      isActionDisabled={!message}
      cancel="functions.close"
      onAction={send}
      canStop
      onClose={close}
    >
      <TextInput
        label={t('form.name')}
        placeholder={t('placeholders.name optional')}
        value={name}
        onChange={(event) => setName(event.currentTarget.value)}
      />
      <Textarea
        label={t('messages.message')}
        placeholder={t('placeholders.enter message')}
        rows={5}
        maxLength={longestMessage}
        disabled={isSending}
        value={message}
        onChange={(event) => setMessage(event.currentTarget.value)}
      />
      <AlertArea kind={outcome?.isSent ? 'success' : 'error'}>{outcome?.text}</AlertArea>
    </Dialog>
  )
})
