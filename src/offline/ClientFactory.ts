import { now } from '../common/clock'
import { TIME_MINUTE } from '../common/constants'
import { trackPouchError } from '../common/errorReports'
import { vent } from '../common/events'
import { RequestError } from '../common/http'
import { getPropertyIntValue } from '../common/properties'
import { EPropertyClientCacheValidityTime } from '../common/propertyNames'
import { hasLiveSession } from '../common/session'
import { vl } from '../common/vl'
import { AddNote } from '../model/client/AddNote'
import { Client } from '../model/client/Client'
import type { CustomerNoteRecord } from '../model/client/ClientRecord'
import { DismissNote } from '../model/client/DismissNote'
import type { Note } from '../model/client/Note'
import type { SyncOptions } from '../model/Model'
import type { StoredEntry } from './QueueStore'
import { pouchManager } from './theCache'

// These belong to one session. Late answers to an earlier session must not reach the next one.
let clients = new Map<number, Client>()
let loading = new Map<number, Promise<Client>>()
vent.on('logout', () => {
  clients = new Map()
  loading = new Map()
})

/** The client, without waiting, if this session has loaded it before. */
export const getKnownClient = (id: number | null | undefined) => (id == null ? undefined : clients.get(id))

/** A client from memory, the cache or the back end. An old copy is refreshed in place, in the background. */
export function getClient(id: number, options: SyncOptions = {}): Promise<Client> {
  const running = loading.get(id)
  if (running) return running
  const [list, own] = [clients, loading]
  const known = list.get(id)
  const client = known ? Promise.resolve(known) : load(id, options)
  own.set(id, client)
  client
    .then((loaded) => {
      list.set(id, loaded)
      return refreshIfOld(loaded)
    })
    .catch((error) => console.info('The client stays as it was:', error))
    .finally(() => own.delete(id))
  return client
}

async function load(id: number, options: SyncOptions) {
  try {
    return await pouchManager.fetchFromCacheOrHTTP(new Client({ id }), options)
  } catch (error) {
    const report = error instanceof RequestError ? { err: error.statusText, status: error.status } : error
    trackPouchError('ClientFactory.getClient', report, 'clients/[clientId]')
    throw error
  }
}

async function refreshIfOld(client: Client) {
  const minutes = getPropertyIntValue(EPropertyClientCacheValidityTime) ?? 60
  const fetchedAt = client.get('vl_lastFetchTime')
  if (fetchedAt !== undefined) {
    // The clock may have been set back since.
    if (Math.abs(now() - fetchedAt) <= minutes * TIME_MINUTE) return
    await fetchAnew(client)
  }
  markFetched(client)
}

const markFetched = (client: Client) =>
  pouchManager.setAndCache(client, { vl_lastFetchTime: now() }, { fromBackend: true })

/** One request per client at a time, shared by all callers. */
const fetching = new WeakMap<Client, Promise<void>>()

function fetchAnew(client: Client) {
  const running = fetching.get(client) ?? fetchWithNotes(client).finally(() => fetching.delete(client))
  fetching.set(client, running)
  return running
}

async function fetchWithNotes(client: Client) {
  const changes = await queuedNoteChanges(client)
  await pouchManager.doFetch(client)
  keepNoteChanges(client, [...changes, ...(await queuedNoteChanges(client))])
}

/**
 * Refreshes a client in the background when their page is opened, so that an old copy doesn't hide a new dose. Returns whether
 * that was possible.
 */
export async function refreshClient(client: Client) {
  // A refused request would only put the lock screen over the page.
  if (!hasLiveSession()) return false
  try {
    await fetchAnew(client)
    markFetched(client)
    vent.fire('network:success')
    return true
  } catch (error) {
    if (error instanceof RequestError && error.status === 0) vent.fire('network:offline', error)
    console.info('The client stays as it was:', error)
    return false
  }
}

async function queuedNoteChanges({ id }: Client) {
  const saves = [...(await pouchManager.queue.queuedSaves()).values()]
  return saves.filter(({ url, data }) => url.startsWith('api/v1/clientnotes/') && data.clientId === id)
}

/** Compares notes as the back end does to recognise a repeated one. */
const isSameNote = (one: CustomerNoteRecord, other: CustomerNoteRecord) =>
  one.note === other.note && Number(new Date(one.createdAt!)) === Number(new Date(other.createdAt!))

/** Applies the carer's note changes that the back end didn't have yet to a fetched client. */
function keepNoteChanges(client: Client, changes: StoredEntry[]) {
  let notes = client.get('customerNotes')
  for (const { method, data } of changes) {
    const changed = data as unknown as CustomerNoteRecord
    if (method === 'PUT') notes = notes.filter(({ id }) => id !== changed.id)
    else if (!notes.some((other) => isSameNote(other, changed))) notes = [...notes, changed]
  }
  if (changes.length) client.set('customerNotes', notes)
}

/** Adds a client that has just been created on the back end. */
export function addNewClient(client: Client) {
  if (client.id === null) throw new Error('ClientFactory.addNewClient without any client id!')
  clients.set(client.id, client)
}

/** Queues a new note. Resolves when it is on the device. */
export async function addNote(note: Note, client: Client) {
  await pouchManager.saveModel(new AddNote(note.toJSON()))
  pouchManager.cacheMe(client)
}

/** Queues the dismissal of a note, then removes the note from the client. Somebody else may be signed in when it is sent. */
export async function dismissNote(note: Note, client: Client) {
  await pouchManager.saveModel(new DismissNote({ ...note.toJSON(), nurseId: vl.user.id }))
  client.changeNotes((notes) => notes.remove(notes.filter(({ id }) => id === note.id)))
  pouchManager.cacheMe(client)
}
