import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { now } from '../../common/clock'
import { storage } from '../../common/storage'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import { Note } from '../../model/client/Note'
import { Dialog } from '../../ui/dialog'
import { LimitedTextarea } from '../../ui/TextCounter'

const longestNote = 255

/**
 * What was typed and is not pinned yet. It is offered again after a failure, a reload or a new sign-in; only who
 * cancels drops it.
 */
const draftOf = (client: Client) => `clientNote_${vl.user.id}_${client.id}`
export const forgetDraft = (client: Client) => storage.remove(draftOf(client))

interface ClientNoteCreateViewProps {
  client: Client
  onAdd: (note: Note) => void
  onClose: () => void
}

/** Asks for the text of a new pinned note. */
export const ClientNoteCreateView = observer(function ClientNoteCreateView({
  client,
  onAdd,
  onClose,
}: ClientNoteCreateViewProps) {
  const [text, setText] = useState(() => storage.read<string>(draftOf(client))?.value ?? '')

  /** Another tab has pinned the same draft, or dropped it. */
  const [isWarned, setWarned] = useState(false)

  function change(typed: string) {
    setText(typed)
    storage.writeDraft(draftOf(client), typed)
  }

  function pin() {
    if (!isWarned && !storage.read(draftOf(client))) {
      setWarned(true)
      change(text)
      return false
    }
    const { user } = vl
    const note = new Note({
      note: text.trim(),
      clientId: client.id!,
      nurseId: user.id,
      createdAt: new Date(now()).toISOString(),
      createdBy: user.id,
      createdFirstName: user.get('firstnames'),
      createdLastName: user.get('lastname'),
    })
    onAdd(note)
    // Who takes the note has closed the dialog; the draft stays until the note is stored.
    return false
  }

  function cancel() {
    forgetDraft(client)
    onClose()
  }

  return (
    <Dialog
      title={`${t('visits.client notes.add note')} ${client.getFullName()}`}
      action={t('functions.pin')}
      hasTyped={text.trim() !== ''}
      isActionDisabled={!text.trim()}
      onAction={pin}
      failure={isWarned && t('visits.client notes.pinned elsewhere')}
      onClose={cancel}
    >
      <LimitedTextarea
        aria-label={t('visits.client notes.add client note')}
        placeholder={t('visits.client notes.enter note')}
        maxLength={longestNote}
        value={text}
        onChange={change}
      />
    </Dialog>
  )
})
