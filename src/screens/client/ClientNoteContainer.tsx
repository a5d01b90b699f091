import { Button } from '@mantine/core'
import { IconPin } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { trackFailedAction } from '../../common/errorReports'
import { errorToastLines } from '../../common/errors'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyClientNotesEnabled } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import type { Note } from '../../model/client/Note'
import { showError } from '../../ui/toasts'
import classes from './ClientNoteContainer.module.css'
import { ClientNoteCreateView } from './ClientNoteCreateView'
import { ClientNoteView } from './ClientNoteView'
import { forgetDraft, readDraft } from './noteDraft'

interface ClientNoteContainerProps {
  client: Client
  /** Stores a new note. Returns the stored one if it already has its id. */
  addNote: (note: Note) => Promise<Note | void>
  /** Stores that a note is dismissed. Then removes it from the client's notes, or adds who dismissed it. */
  dismissNote: (note: Note) => Promise<unknown>
}

/** The notes pinned to a client, with buttons to pin and dismiss them. */
export const ClientNoteContainer = observer(function ClientNoteContainer({
  client,
  addNote,
  dismissNote,
}: ClientNoteContainerProps) {
  const [isAdding, setAdding] = useState(false)
  if (!isPropertyEnabled(EPropertyClientNotesEnabled)) return null

  async function add(note: Note) {
    setAdding(false)
    try {
      const stored = await addNote(note)
      if (stored?.id) note.set('id', stored.id)
    } catch (error) {
      trackFailedAction(error)
      errorToastLines(error).forEach(showError)
      return
    }
    // The user may be writing the next note by now.
    if (readDraft(client)?.trim() === note.get('note')) forgetDraft(client)
    client.changeNotes((notes) => notes.add(note))
  }

  return (
    <>
      {client
        .getNotes()
        .filter((note) => !note.isDismissed())
        .map((note) => (
          <ClientNoteView
            key={note.id ?? String(note.get('createdAt'))}
            note={note}
            onDismiss={() => dismissNote(note)}
          />
        ))}
      <div className={classes.add}>
        <Button
          variant="subtle"
          fz={vl.phoneApp ? 'md' : undefined}
          leftSection={<IconPin size={vl.phoneApp ? 22 : 18} />}
          onClick={() => setAdding(true)}
        >
          {t('visits.client notes.add client note')}
        </Button>
      </div>
      {isAdding && (
        <ClientNoteCreateView
          client={client}
          onAdd={(note) => void add(note)}
          onClose={() => setAdding(false)}
        />
      )}
    </>
  )
})
