import { compareStructural } from 'mobx'

/** A field that two people have changed. The path names an entry of a list by its id: "contacts.#12.phone". */
export interface Conflict {
  path: string
  theirs: unknown
}

type Fields = Record<string, unknown>
/** Some lists mark an entry as deleted instead of removing it. */
type Entry = { id?: number | string | null; isDeleted?: boolean | null }

const isObject = (value: unknown): value is Fields =>
  value !== null && typeof value === 'object' && Object.getPrototypeOf(value) === Object.prototype
const isNothing = (value: unknown) => value == null || value === ''
const hasId = (entry: unknown) => isObject(entry) && entry.id != null
const idOf = (value: unknown) => (isObject(value) ? (value.id ?? null) : null)

/** A list whose entries all have ids from the back end. The user's own list may also have new entries without an id. */
const isListOfRecords = (value: unknown): value is Entry[] => Array.isArray(value) && value.every(hasId)
const isOwnListOfRecords = (value: unknown): value is Entry[] => Array.isArray(value) && value.every(isObject)

/**
 * Applies what the user has changed since `base` to `theirs`, the record's newest state. If both have changed the same
 * field, the result has the user's value, and `conflicts` has the other one.
 */
export function mergeChanges<T>(base: T, mine: T, theirs: T): { merged: T; conflicts: Conflict[] } {
  const conflicts: Conflict[] = []
  const merged = merge(base, mine, theirs, [], conflicts) as T
  return { merged, conflicts }
}

function merge(
  base: unknown,
  mine: unknown,
  theirs: unknown,
  path: string[],
  conflicts: Conflict[],
): unknown {
  // The back end may store an emptied text as a different empty value.
  if (compareStructural(mine, base) || (isNothing(mine) && isNothing(theirs))) return theirs
  if (compareStructural(theirs, base) || compareStructural(mine, theirs)) return mine
  if (isObject(mine) && isObject(theirs) && !areOtherChoices(base, mine, theirs)) {
    const before = isObject(base) ? base : {}
    const names = new Set([...Object.keys(theirs), ...Object.keys(mine)])
    return Object.fromEntries(
      [...names].map((name) => [
        name,
        merge(before[name], mine[name], theirs[name], [...path, name], conflicts),
      ]),
    )
  }
  const before = base ?? []
  if (isOwnListOfRecords(mine) && isListOfRecords(theirs) && isListOfRecords(before))
    return mergeLists(before, mine, theirs, path, conflicts)
  conflicts.push({ path: path.join('.'), theirs })
  return mine
}

/** Whether each has chosen something else here, such as another place. A mix of their fields would be neither of the two. */
const areOtherChoices = (base: unknown, mine: Fields, theirs: Fields) =>
  new Set([base, mine, theirs].map(idOf)).size === 3

/** Merges the entries one by one. If the user has changed their order, the user's order counts. */
function mergeLists(base: Entry[], mine: Entry[], theirs: Entry[], path: string[], conflicts: Conflict[]) {
  const byId = (list: Entry[]) => new Map(list.filter(hasId).map((entry) => [String(entry.id), entry]))
  const [before, own, others] = [byId(base), byId(mine), byId(theirs)]
  const order = (list: Entry[], known: Map<string, Entry>) =>
    list.map(({ id }) => String(id)).filter((id) => before.has(id) && known.has(id))
  const isReordered = !compareStructural(order(mine, before), order(base, own))
  const ids = isReordered ? [...own.keys(), ...others.keys()] : [...others.keys(), ...own.keys()]
  const merged = [...new Set(ids)].flatMap((id) => {
    const [was, my, their] = [before.get(id), own.get(id), others.get(id)]
    const place = [...path, `#${id}`]
    if (my && their) return [merge(was, my, their, place, conflicts) as Entry]
    // Both have deleted it.
    if (my?.isDeleted && !their) return []
    const left = my ?? their
    // One of them has removed the entry and the other hasn't changed it, so it is gone.
    if (compareStructural(left, was)) return []
    if (was) conflicts.push({ path: place.join('.'), theirs: their })
    return my || !was ? [left!] : []
  })
  const added = theirs.filter(({ id }) => !before.has(String(id)))
  return [...merged, ...mine.filter((entry) => !hasId(entry) && !added.some((one) => isStoredAs(entry, one)))]
}

/**
 * Whether a new entry of the user is already there: a colleague has added the same, or it has arrived with a save whose answer was
 * lost. The back end has given it an id, and perhaps more fields.
 */
const isStoredAs = (own: Entry, stored: Entry) =>
  Object.entries(own).every(([name, value]) => {
    const other = (stored as Fields)[name]
    return name === 'id' || compareStructural(value, other) || (isNothing(value) && isNothing(other))
  })

/** The paths of all fields in which two states of a record differ. What is chosen as a whole counts as one field. */
export function changedPaths(before: unknown, now: unknown, path: string[] = []): string[] {
  if (compareStructural(before, now)) return []
  if (!isObject(now) || (before != null && !isObject(before))) return [path.join('.')]
  const old = before ?? {}
  // Something else was chosen, such as another place.
  if (path.length && idOf(old) !== idOf(now)) return [path.join('.')]
  return [...new Set([...Object.keys(old), ...Object.keys(now)])].flatMap((name) =>
    changedPaths(old[name], now[name], [...path, name]),
  )
}

const indexOf = (list: Entry[], step: string) => list.findIndex(({ id }) => `#${id}` === step)

/** A copy of the record with the value at the given path. If the value is undefined, the entry there is removed. */
export function withValueAt(into: unknown, [step, ...rest]: string[], value: unknown): unknown {
  if (step === undefined) return value
  if (!Array.isArray(into)) {
    const fields = into as Fields | null
    return { ...fields, [step]: withValueAt(fields?.[step], rest, value) }
  }
  const place = indexOf(into as Entry[], step)
  if (place < 0) return value === undefined ? into : [...(into as Entry[]), value]
  const changed = withValueAt(into[place], rest, value)
  return changed === undefined ? into.toSpliced(place, 1) : into.toSpliced(place, 1, changed)
}
