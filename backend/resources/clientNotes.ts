import type { CustomerNoteRecord } from '../../src/model/client/ClientRecord'
import type { Backend } from '../backend'
import type { StoredNote } from '../clients'
import type { Person } from '../session'
import { illegal } from '../refusal'
import { staff } from '../roles'
import { cutText, idFrom, instantFrom, recordFrom } from '../wire'

const wire = ({ senderId, ...note }: StoredNote): CustomerNoteRecord => note

/** Notes pinned to a client. The phone may send them late or twice, which does no harm. */
export function clientNotes({ route, clients, people, notifications, now }: Backend) {
  /** Carers share phones, so the carer who is signed in now may not be the writer. */
  const authorOf = ({ nurseId }: Partial<CustomerNoteRecord>, person: Person) => {
    const named = idFrom(nurseId)
    return people.user(people.isCarer(named) ? named : person.id)!
  }

  route('POST', 'api/v1/clientnotes/addNewNote', staff, ({ body, person }) => {
    const sent = recordFrom<CustomerNoteRecord>(body)
    const clientId = idFrom(sent.clientId)
    const note = cutText(sent.note)
    if (clientId === null) throw illegal('A note needs its client')
    if (!note.trim()) return {}
    const createdAt = instantFrom(sent.createdAt) ?? now()
    const known = clients.notes
      .where('clientId = ?', clientId)
      .find((other) => other.createdAt === createdAt && other.note === note)
    if (known) return wire(known)

    const writer = authorOf(sent, person)
    const stored = clients.notes.insert({
      clientId,
      note,
      createdAt,
      createdBy: writer.id,
      createdFirstName: writer.firstnames,
      createdLastName: writer.lastname,
      dismissedBy: null,
      dismissedAt: null,
      dismissByFirstName: null,
      dismissByLastName: null,
      senderId: person.id,
    })
    if (!clients.table.get(clientId)) return {}
    if (people.isCarer(writer.id)) {
      const note = String(stored.id)
      notifications.raise('ADD_NOTE', { relatesToClient: clientId, relatesToNurse: writer.id, note })
    }
    return wire(stored)
  })

  route('PUT', 'api/v1/clientnotes/dismissNote/:id', staff, ({ params, body, person }) => {
    const note = clients.notes.get(idFrom(params.id))
    if (!note) return {}
    if (note.dismissedBy !== null) return wire(note)
    const dismisser = authorOf(recordFrom<CustomerNoteRecord>(body ?? {}), person)
    const isLast = !clients.notes
      .where('clientId = ?', note.clientId)
      .some(({ id, dismissedBy }) => id !== note.id && dismissedBy === null)
    // Older notifications don't say which note they are about.
    const ended = "type = 'ADD_NOTE' and client = ? and (note = ? or ?)"
    notifications.end(ended, note.clientId, String(note.id), Number(isLast))
    return wire(
      clients.notes.update({
        ...note,
        dismissedBy: dismisser.id,
        dismissedAt: now(),
        dismissByFirstName: dismisser.firstnames,
        dismissByLastName: dismisser.lastname,
      }),
    )
  })
}
