interface Entry {
  kind: 'visit' | 'message' | 'note'
  /** 0 when it isn't known. */
  time: number
}

/** The order of entries with the same time: a note, then a message, then a visit. */
const places = { note: 0, message: 1, visit: 2 }

/**
 * Merges everything loaded into one list, newest first. Entries without a time come last.
 *
 * Every source is complete down to `reach`. Older entries wait, because others that aren't loaded yet would have to be
 * inserted above them. What is written while the diary is open comes first, above visits planned for later today.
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
