/**
 * Joins two versions of a text without losing anything. Given `before`, the text that both started from, the changes
 * and deletions of both count; where both have changed the same line, the result has both versions of it. Without
 * `before`, nobody knows which version is newer.
 */
export function joinTexts(
  first: string | null = null,
  second: string | null = null,
  before?: string | null,
): string | null {
  if (before !== undefined) return joinChanges(linesOf(before), linesOf(first), linesOf(second)) || null
  if (!first || !second) return first || second
  if (first.includes(second)) return first
  return second.includes(first) ? second : `${first}\n${second}`
}

export const linesOf = (text: string | null) => (text ? text.split('\n') : [])

function joinChanges(before: string[], first: string[], second: string[]) {
  const [inFirst, inSecond] = [placesIn(before, first), placesIn(before, second)]
  const joined: string[] = []
  let [start, firstStart, secondStart] = [0, 0, 0]
  const joinUntil = (end: number, firstEnd: number, secondEnd: number) => {
    const [one, other] = [first.slice(firstStart, firstEnd), second.slice(secondStart, secondEnd)]
    joined.push(...joinPieces(before.slice(start, end), one, other))
    ;[start, firstStart, secondStart] = [end, firstEnd, secondEnd]
  }
  // Join the pieces between lines that are the same in all three texts.
  for (const [place, line] of before.entries()) {
    const [here, there] = [inFirst[place], inSecond[place]]
    if (here === undefined || there === undefined) continue
    joinUntil(place, here, there)
    joined.push(line)
    ;[start, firstStart, secondStart] = [place + 1, here + 1, there + 1]
  }
  joinUntil(before.length, first.length, second.length)
  return joined.join('\n')
}

function joinPieces(before: string[], first: string[], second: string[]) {
  const [old, one, other] = [before, first, second].map((lines) => lines.join('\n')) as [
    string,
    string,
    string,
  ]
  if (one === old || one === other) return second
  if (other === old) return first
  for (const [lines, changed] of [
    [first, second],
    [second, first],
  ] as const) {
    // One of them has only added text around it, so take the other one's change.
    const place =
      old && Math.max(before.length, lines.length) <= mostCompared
        ? lines.findIndex((_, start) => before.every((line, at) => line === lines[start + at]))
        : -1
    if (place >= 0) return lines.toSpliced(place, before.length, ...changed)
  }
  const [added, addedThere] = [addedTo(old, one), addedTo(old, other)]
  if (added && !addedThere) return withMore(other, added)
  if (addedThere && !added) return withMore(one, addedThere)
  const [inOld, inFirst, inSecond] = [before, first, second].map((lines) => new Set(lines))
  return [
    ...first.filter((line) => !inOld!.has(line) || inSecond!.has(line)),
    ...second.filter((line) => !inOld!.has(line) && !inFirst!.has(line)),
  ]
}

/** What somebody has added to the end of a line, unless it only continues a word or number. */
const addedTo = (before: string, text: string) =>
  before && text.startsWith(before) && /^[.,;:!?]?\s+[^\d\s]/.test(text.slice(before.length))
    ? text.slice(before.length)
    : ''

const withMore = (text: string, more: string) =>
  linesOf(text ? text + more : more.replace(/^[\s.,;:!?]+/, ''))

/** Nobody writes more lines than this. A longer text isn't compared line by line, but as a whole. */
const mostCompared = 2000

/** For each line, its place in another text, as far as both have the same lines in the same order. */
function placesIn(text: string[], other: string[]): (number | undefined)[] {
  const places: (number | undefined)[] = []
  if (Math.max(text.length, other.length) > mostCompared) return places
  // How many lines the rest of both texts has in common from here on.
  const common = [...text, ''].map(() => new Uint16Array(other.length + 1))
  for (let i = text.length - 1; i >= 0; i--)
    for (let j = other.length - 1; j >= 0; j--)
      common[i]![j] =
        text[i] === other[j] ? common[i + 1]![j + 1]! + 1 : Math.max(common[i + 1]![j]!, common[i]![j + 1]!)
  for (let i = 0, j = 0; i < text.length && j < other.length;) {
    if (text[i] === other[j]) places[i++] = j++
    else if (common[i + 1]![j]! >= common[i]![j + 1]!) i++
    else j++
  }
  return places
}
