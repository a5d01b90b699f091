/** A row's boxes with their places on the time axis. The rows of unfilled visits come last. */
export interface KeyRow<N> {
  boxes: readonly { name: N; start: number }[]
}

export type ArrowKey = 'ArrowLeft' | 'ArrowRight' | 'ArrowUp' | 'ArrowDown' | 'Home' | 'End'

export const isArrowKey = (key: string): key is ArrowKey => /^(Arrow(Left|Right|Up|Down)|Home|End)$/.test(key)

/**
 * The box that a key leads to: along the row, or the nearest one in the next row that has any. If no box is active yet, it is the
 * very first one. At an end the active one stays.
 */
export function findNextBox<N>(
  rows: readonly KeyRow<N>[],
  key: ArrowKey,
  isPresent: (name: N) => boolean,
): N | undefined {
  const at = rows.findIndex(({ boxes }) => boxes.some(({ name }) => isPresent(name)))
  const row = rows[at]
  if (!row) return rows.find(({ boxes }) => boxes.length)?.boxes[0]!.name
  const place = row.boxes.findIndex(({ name }) => isPresent(name))
  const present = row.boxes[place]!
  const inRow = { ArrowLeft: place - 1, ArrowRight: place + 1, Home: 0, End: row.boxes.length - 1 }
  if (key in inRow) return (row.boxes[inRow[key as keyof typeof inRow]] ?? present).name
  const others = key === 'ArrowDown' ? rows.slice(at + 1) : rows.slice(0, at).reverse()
  const next = others.find(({ boxes }) => boxes.length)
  if (!next) return present.name
  const distance = (box: { start: number }) => Math.abs(box.start - present.start)
  return next.boxes.reduce((nearest, box) => (distance(box) < distance(nearest) ? box : nearest)).name
}
