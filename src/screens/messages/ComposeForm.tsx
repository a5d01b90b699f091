import { Button, Stack, Text, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../common/texts'
import { AlertArea } from '../../ui/AlertArea'
import { MessageFields } from './MessageFields'
import { TextMessage } from './TextMessage'

const draft = 'textMessage'

/** Writes a text message on a page. */
export const ComposeForm = observer(function ComposeForm() {
  const [message, setMessage] = useState(() => new TextMessage(draft))
  const isDone = message.state === 'done'
  return (
    <Stack p="lg" maw={640} gap="md" align="stretch">
      <Title order={1} size="h2">
        {t('messages.new message')}
      </Title>
      <MessageFields message={message} />
      <AlertArea>{message.failure}</AlertArea>
      {isDone ? (
        <Button variant="default" onClick={() => setMessage(new TextMessage(draft))}>
          {t('messages.new message')}
        </Button>
      ) : (
        <Button
          disabled={!message.canSend}
          loading={message.state === 'sending'}
          onClick={() => void message.send()}
        >
          {t('messages.send sms')}
        </Button>
      )}
      <Text size="xs" c="dimmed">
        {t('messages.info msg cost')}
      </Text>
    </Stack>
  )
})
