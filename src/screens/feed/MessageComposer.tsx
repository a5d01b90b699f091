import { Button, Group, Select, Stack, VisuallyHidden } from '@mantine/core'
import { IconTag } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { userRoleContact } from '../../common/signedIn'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { Client } from '../../model/client/Client'
import { AlertArea } from '../../ui/AlertArea'
import { PeopleTokenInput } from '../../ui/people'
import { LimitedTextarea } from '../../ui/TextCounter'
import { maxMessageLength, type Composer } from './Composer'
import classes from './Feed.module.css'
import { getMessageTypes } from './messageTypes'

/** Writes a message into the diary. The office can also choose its type and tag people. */
export const MessageComposer = observer(function MessageComposer({ composer }: { composer: Composer }) {
  const { draft, isSending, failure } = composer
  const [hasFocus, setHasFocus] = useState(false)
  const [isTagging, setIsTagging] = useState(false)
  const [typedName, setTypedName] = useState('')
  const [isSent, setIsSent] = useState(false)
  const isClients = composer.subject instanceof Client
  const types = vl.phoneApp ? [] : getMessageTypes(isClients)
  const type = draft.type ?? types[0]?.value
  const mayTag = !vl.phoneApp && !userRoleContact()
  // Always show who is tagged, so that nobody gets a message by mistake.
  const showsTagged = mayTag && (isTagging || draft.tagged.length > 0)
  const isTyping = showsTagged && typedName.trim() !== ''
  const label = t(isClients ? 'placeholders.add message client' : 'placeholders.add message carer')

  function close() {
    setHasFocus(false)
    setIsTagging(false)
    setTypedName('')
  }

  function cancel() {
    composer.cancel()
    close()
  }

  async function send() {
    await composer.send(type)
    setIsSent(!composer.failure.length)
    if (!composer.draft.text) close()
  }

  return (
    <Stack gap="sm" className={classes.composer}>
      <LimitedTextarea
        aria-label={label}
        placeholder={label}
        minRows={6}
        maxRows={20}
        maxLength={maxMessageLength}
        error={composer.lengthProblem}
        value={draft.text}
        onChange={(text) => {
          setIsSent(false)
          composer.change({ text })
        }}
        onFocus={() => setHasFocus(true)}
      />
      {/* Sighted users see the message appear below. */}
      <VisuallyHidden role="status">{isSent && t('general.save successful')}</VisuallyHidden>
      {(hasFocus || draft.text !== '') && (
        <>
          {showsTagged && (
            <PeopleTokenInput
              label={t('general.tag people')}
              address="combined/search"
              queryParam="s"
              hint={t('general.search people')}
              isOffered={({ _type }) => !isClients || _type !== 'client'}
              value={draft.tagged}
              onChange={(tagged) => composer.change({ tagged })}
              typed={typedName}
              autoFocus={isTagging}
              onType={setTypedName}
            />
          )}
          <AlertArea>{failure}</AlertArea>
          <Group gap="sm">
            {types.length > 0 && (
              <Select
                aria-label={t('messages.no type')}
                data={types}
                value={type}
                onChange={(chosen) => composer.change({ type: chosen })}
              />
            )}
            {mayTag && !showsTagged && (
              <Button variant="subtle" leftSection={<IconTag size={18} />} onClick={() => setIsTagging(true)}>
                {t('general.tag people')}
              </Button>
            )}
            <Group gap="sm" ml="auto">
              <Button variant="default" disabled={isSending} onClick={cancel}>
                {t('functions.cancel')}
              </Button>
              <Button
                disabled={!composer.canBeSent || isTyping}
                loading={isSending}
                onClick={() => void send()}
              >
                {t(failure.length ? 'functions.retry' : 'functions.add')}
              </Button>
            </Group>
          </Group>
        </>
      )}
    </Stack>
  )
})
