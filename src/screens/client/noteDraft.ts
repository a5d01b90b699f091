import { now } from '../../common/clock'
import { storage } from '../../common/storage'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import { Note } from '../../model/client/Note'

/**
 * The draft of a note that isn't pinned yet. It is offered again after a failure, a reload or an expired session, until
 * the user cancels or signs out.
 */
const draftOf = (client: Client) => `clientNote_${vl.user.id}_${client.id}`
const triedOf = (client: Client) => `${draftOf(client)}_tried`

export const readDraft = (client: Client) => storage.read<string>(draftOf(client))?.value
export const keepDraft = (client: Client, text: string) => storage.writeDraft(draftOf(client), text)

export function forgetDraft(client: Client) {
  storage.remove(draftOf(client))
  storage.remove(triedOf(client))
}

/** The note to pin. A retry after a lost answer keeps its time, by which the back end recognises it. */
export function makeNote(client: Client, text: string) {
  const note = text.trim()
  const tried = storage.read<{ note: string; createdAt: string }>(triedOf(client))?.value
  const createdAt = tried?.note === note ? tried.createdAt : new Date(now()).toISOString()
  storage.writeDraft(triedOf(client), { note, createdAt })
  const { user } = vl
  return new Note({
    note,
    clientId: client.id!,
    nurseId: user.id,
    createdAt,
    createdBy: user.id,
    createdFirstName: user.get('firstnames'),
    createdLastName: user.get('lastname'),
  })
}
