interface Entry {
  kind: 'visit' | 'message' | 'note'
  /** 0 when it isn't known. */
  time: number
}

/** Of what happened at the same moment a note comes first, then a message, then a visit. */
const places = { note: 0, message: 1, visit: 2 }

/**
 * One list of all that has been loaded, newest first; what has no time comes last.
 *
 * Down to `reach` every source is complete. What is older waits, or something that isn't loaded yet would have to be pushed in
 * above it. What somebody writes while the diary is open stands at its very top, above visits planned for later today.
 */
export function mergeFeed<E extends Entry>(entries: E[], reach: number, openedAt: number): E[] {
  const isNew = ({ kind, time }: E) => kind !== 'visit' && time >= openedAt
  return entries
    .filter((entry) => entry.time >= reach || isNew(entry))
    .sort(
      (one, other) =>
        Number(isNew(other)) - Number(isNew(one)) ||
        other.time - one.time ||
        places[one.kind] - places[other.kind],
    )
}
