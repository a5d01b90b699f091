import { Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../common/texts'
import { Dialog } from '../../ui/dialog'
import { MessageFields } from './MessageFields'
import { TextMessage } from './TextMessage'

/** Writes a text message in a dialog over the open screen. */
export const ComposeDialog = observer(function ComposeDialog({ onClose }: { onClose: () => void }) {
  const [message] = useState(() => new TextMessage())
  async function send() {
    await message.send()
    // The dialog stays open and shows the result.
    return false
  }
  return (
    <Dialog
      title={t('messages.new message')}
      onClose={onClose}
      action={message.state === 'done' ? undefined : t('messages.send sms')}
      hasTyped={message.text !== '' && message.state !== 'done'}
      onAction={send}
      isActionDisabled={!message.canSend}
      failure={message.failure}
    >
      <MessageFields message={message} />
      <Text size="xs" c="dimmed" mt="md">
        {t('messages.info msg cost')}
      </Text>
    </Dialog>
  )
})
