/** The height of every row on the day board. */
export const rowHeight = 25

/** Which of `count` rows are between two heights. */
export const findDayRows = (count: number) => (from: number, until: number) => {
  const last = Math.min(Math.ceil(until / rowHeight), count)
  return { first: Math.min(Math.max(Math.floor(from / rowHeight), 0), last), last }
}
