import { Button, Group, Stack } from '@mantine/core'
import { IconMessage } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { Fragment, useState } from 'react'
import { trackFailedAction } from '../../common/errorReports'
import { isAdministrator } from '../../common/signedIn'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { Client } from '../../model/client/Client'
import { EMessageTypeManagerSMS, type Message } from '../../model/message/Message'
import type { Nurse } from '../../model/user/Nurse'
import { ask } from '../../ui/dialog'
import { showError, showSuccess } from '../../ui/toasts'
import { useAction } from '../../ui/useAction'
import { FeedRow } from './FeedRow'
import classes from './FeedRow.module.css'
import { MessageEditor, useNewText } from './MessageEditor'
import type { PagedSource } from './PagedSource'
import { getPageOf, PersonName, picturesOf } from './people'

interface MessageRowProps {
  message: Message
  time: number
  /** The client or carer whose diary this is. */
  target: Client | Nurse
  /** The list from which it is deleted. */
  messages: PagedSource<Message>
}

/** A message in the diary. Its author can change it; administrators can delete any message. */
export const MessageTableRowHistory = observer(function MessageTableRowHistory({
  message,
  time,
  target,
  messages,
}: MessageRowProps) {
  const [isOpen, setIsOpen] = useState(false)
  const edited = useNewText(message)

  const { user_id: authorId, type: typeName, value } = message.attributes
  const author = vl.userCollection?.get(authorId)
  const role = author?.get('role')
  const type = typeName === EMessageTypeManagerSMS ? t('messages.message diary topic') : typeName

  function cancel() {
    if (edited.isGone) messages.drop(message)
    edited.setText(null)
    setIsOpen(false)
  }

  return (
    <FeedRow
      sender={{
        name: author?.getFullName(),
        page: getPageOf(role, authorId),
        pictures: picturesOf(role),
        person: author?.attributes,
      }}
      time={time}
      look={{ 'data-entry': 'message' }}
      sign={<IconMessage aria-label={t('messages.message')} />}
      excerpt={
        <>
          {type && (
            <>
              <strong>{type}</strong>
              <br />
            </>
          )}
          {/* Names the person here too: "Taken to hospital" must be clear without opening the row. */}
          <Concerned message={message} target={target} isPlain />
          {value}
        </>
      }
      isEditable
      isOpen={isOpen}
      onToggle={setIsOpen}
    >
      <Stack gap="sm">
        {type && <strong>{type}</strong>}
        {edited.text === null ? (
          <>
            <div className={classes.text}>
              <Concerned message={message} target={target} />
              {value}
              <Tagged message={message} target={target} />
            </div>
            <MessageTools message={message} messages={messages} onEdit={() => edited.setText(value ?? '')} />
          </>
        ) : (
          <MessageEditor edited={edited} onCancel={cancel} />
        )}
      </Stack>
    </FeedRow>
  )
})

interface MessageToolsProps {
  message: Message
  messages: PagedSource<Message>
  onEdit: () => void
}

const MessageTools = observer(function MessageTools({ message, messages, onEdit }: MessageToolsProps) {
  const { run, isRunning } = useAction(async () => {
    const title = t('clients.diary.delete diary notes')
    if (!(await ask({ title, action: t('functions.delete'), isDangerous: true }))) return
    try {
      await messages.delete(message)
      showSuccess(t('clients.diary.successful delete'))
    } catch (error) {
      trackFailedAction(error)
      showError(t('clients.diary.unsuccessful delete'))
    }
  })
  const authorId = message.get('user_id')
  const isAuthor = authorId !== null && authorId === vl.user.id
  if (!isAuthor && !isAdministrator()) return null
  return (
    <Group gap="sm">
      {isAuthor && (
        <Button variant="default" onClick={onEdit}>
          {t('functions.edit')}
        </Button>
      )}
      <Button variant="subtle" color="red" disabled={isRunning} onClick={() => void run()}>
        {t('functions.delete')}
      </Button>
    </Group>
  )
})

interface MessageOf {
  message: Message
  target: Client | Nurse
}

/** A client and a carer may have the same id. */
const isTarget = (target: Client | Nurse, kind: 'client' | 'carer', id: number) =>
  target.id === id && target instanceof Client === (kind === 'client')

function findPerson(kind: 'client' | 'carer', id: number | null | undefined, target: Client | Nurse) {
  if (!id || isTarget(target, kind, id)) return undefined
  const person = (kind === 'client' ? vl.clientCollection : vl.nurseCollection)?.get(id)
  return person && { kind, id, name: person.getFullName() }
}

/** Names the person whom the message is about, if it is in this diary because of a tag. */
const Concerned = observer(function Concerned({
  message,
  target,
  isPlain = false,
}: MessageOf & { isPlain?: boolean }) {
  const { client_id, targetUser_id } = message.attributes
  const isOthers = client_id && !isTarget(target, 'client', client_id)
  const person = isOthers
    ? findPerson('client', client_id, target)
    : findPerson('carer', targetUser_id, target)
  if (!person && !isOthers) return null
  const page = person && !isPlain ? getPageOf(person.kind, person.id) : undefined
  return (
    <>
      {/* Phones don't hold the names of all clients. */}
      <PersonName page={page}>{person?.name ?? t('clients.diary.another client')}</PersonName>:{' '}
    </>
  )
})

const Tagged = observer(function Tagged({ message, target }: MessageOf) {
  const { taggedClients, taggedUsers } = message.attributes
  const people = [
    ...(taggedClients ?? []).map((id) => findPerson('client', id, target)),
    ...(taggedUsers ?? []).map((id) => findPerson('carer', id, target)),
  ].filter((person) => person !== undefined)
  if (!people.length) return null
  return (
    <div>
      {people.map(({ kind, id, name }, place) => (
        <Fragment key={`${kind}${id}`}>
          {place > 0 && ', '}
          <PersonName page={getPageOf(kind, id)}>{name}</PersonName>
        </Fragment>
      ))}
    </div>
  )
})
