import { Button, Group, Stack } from '@mantine/core'
import { IconMessage } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { Fragment, useEffect, useState } from 'react'
import { dirtyState } from '../../common/dirty'
import { trackFailedAction } from '../../common/errorReports'
import { isNotThere } from '../../common/errors'
import { isAdministrator } from '../../common/signedIn'
import { getLengthProblem } from '../../common/strings'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { Client } from '../../model/client/Client'
import { EMessageTypeManagerSMS, type Message } from '../../model/message/Message'
import type { Nurse } from '../../model/user/Nurse'
import { AlertArea } from '../../ui/AlertArea'
import { ask } from '../../ui/dialog'
import { LimitedTextarea } from '../../ui/TextCounter'
import { showError, showSuccess } from '../../ui/toasts'
import { useAction } from '../../ui/useAction'
import { maxMessageLength } from './Composer'
import { FeedRow } from './FeedRow'
import classes from './FeedRow.module.css'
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
  /** The author's new text. The message itself changes once the back end has accepted it. */
  const [draft, setDraft] = useState<string | null>(null)
  /** A colleague has deleted the message. The typed text stays readable until the author cancels. */
  const [isGone, setGone] = useState(false)
  const saving = useAction(async () => {
    try {
      await message.save({ value: draft! }, { wait: true })
      setDraft(null)
    } catch (error) {
      if (!isNotThere(error)) throw error
      setGone(true)
    }
  })
  const deleting = useAction(async () => {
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

  const { user_id: authorId, type: typeName, value } = message.attributes
  const author = vl.userCollection?.get(authorId)
  const role = author?.get('role')
  const isAuthor = authorId !== null && authorId === vl.user.id
  const type = typeName === EMessageTypeManagerSMS ? t('messages.message diary topic') : typeName

  const isChanged = draft !== null && draft !== value
  const lengthProblem = isChanged ? getLengthProblem(draft, maxMessageLength) : null
  useEffect(() => {
    if (!isChanged) return
    // Ask before the user leaves the page.
    dirtyState.hold(message)
    return () => dirtyState.markClean(message)
  }, [isChanged, message])

  function cancel() {
    if (isGone) messages.drop(message)
    setDraft(null)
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
        {draft === null ? (
          <div className={classes.text}>
            <Concerned message={message} target={target} />
            {value}
            <Tagged message={message} target={target} />
          </div>
        ) : (
          <LimitedTextarea
            aria-label={t('messages.message')}
            data-autofocus
            maxLength={maxMessageLength}
            error={lengthProblem}
            value={draft}
            onChange={setDraft}
            disabled={saving.isRunning}
          />
        )}
        <AlertArea>{isGone ? t('clients.diary.deleted already') : saving.failure}</AlertArea>
        {draft === null ? (
          (isAuthor || isAdministrator()) && (
            <Group gap="sm">
              {isAuthor && (
                <Button variant="default" onClick={() => setDraft(value ?? '')}>
                  {t('functions.edit')}
                </Button>
              )}
              <Button
                variant="subtle"
                color="red"
                disabled={deleting.isRunning}
                onClick={() => void deleting.run()}
              >
                {t('functions.delete')}
              </Button>
            </Group>
          )
        ) : (
          <Group gap="sm">
            <Button variant="default" disabled={saving.isRunning} onClick={cancel}>
              {t('functions.cancel')}
            </Button>
            <Button
              disabled={isGone || !draft.trim() || lengthProblem !== null}
              loading={saving.isRunning}
              onClick={() => void saving.run()}
            >
              {t('functions.save')}
            </Button>
          </Group>
        )}
      </Stack>
    </FeedRow>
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
