import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getLengthProblem } from '../../common/strings'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import type { Note } from '../../model/client/Note'
import { Dialog } from '../../ui/dialog'
import { LimitedTextarea } from '../../ui/TextCounter'
import { forgetDraft, keepDraft, makeNote, readDraft } from './noteDraft'

const longestNote = 255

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
  const [text, setText] = useState(() => readDraft(client) ?? '')

  /** Another tab has pinned the same draft, or discarded it. */
  const [isWarned, setWarned] = useState(false)

  const lengthProblem = getLengthProblem(text, longestNote)

  function change(typed: string) {
    setText(typed)
    keepDraft(client, typed)
  }

  function pin() {
    if (!isWarned && !readDraft(client)) {
      setWarned(true)
      change(text)
      return false
    }
    onAdd(makeNote(client, text))
    // `onAdd` has closed the dialog. The draft stays until the note is stored.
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
      isActionDisabled={!text.trim() || lengthProblem !== null}
      onAction={pin}
      failure={isWarned && t('visits.client notes.pinned elsewhere')}
      onClose={cancel}
    >
      <LimitedTextarea
        aria-label={t('visits.client notes.add client note')}
        placeholder={t('visits.client notes.enter note')}
        maxLength={longestNote}
        error={lengthProblem}
        value={text}
        onChange={change}
      />
    </Dialog>
  )
})
