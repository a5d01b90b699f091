/** All rows of the day board are as high as this. */
export const rowHeight = 25

/** Of so many rows those that lie between two heights. */
export const findDayRows = (count: number) => (from: number, until: number) => {
  const last = Math.min(Math.ceil(until / rowHeight), count)
  return { first: Math.min(Math.max(Math.floor(from / rowHeight), 0), last), last }
}
