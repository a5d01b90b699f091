/** What one of several carers has written in a field; `over` is what the copy of another's text began with. */
export interface TextPart {
  by: number
  text: string
  over?: string
}

/** The lines with which both texts begin. */
function sharedStart(one: string, other: string) {
  const [lines, others] = [one.split('\n'), other.split('\n')]
  const end = lines.findIndex((line, place) => line !== others[place])
  return (end < 0 ? lines : lines.slice(0, end)).join('\n')
}

/** A text without some lines of it, when it has them in one piece. */
function withoutLines(text: string, lines: string) {
  const place = lines ? `\n${text}\n`.indexOf(`\n${lines}\n`) : -1
  if (place < 0) return text
  return [text.slice(0, Math.max(place - 1, 0)), text.slice(place + lines.length + 1)]
    .filter(Boolean)
    .join('\n')
}

/** Whether a text has another one in it, not as a piece of a word. */
function holds(text: string, other: string) {
  const isInWord = (place: number) => /[\p{L}\p{N}]{2}/u.test(text.slice(Math.max(place - 1, 0), place + 1))
  for (let place = text.indexOf(other); place >= 0; place = text.indexOf(other, place + 1))
    if (!isInWord(place) && !isInWord(place + other.length)) return true
  return false
}

/**
 * The text of carers who write in one field without knowing of each other: a copy changes its carer's part. `hasRead` tells that
 * it was made when the other one had begun to write.
 */
export function joinedText(before: TextPart[], text: string, owner: number, hasRead: boolean) {
  const own = before.find(({ by }) => by === owner)
  const others = before.filter((part) => part !== own)
  const over = own ? own.over : hasRead ? sharedStart(others[0]?.text ?? '', text) : ''
  const isOver = over && sharedStart(over, text) === over
  const rest = others.reduce(
    (left, part) => withoutLines(left, part.text),
    isOver ? text.slice(over.length + 1) : text,
  )
  const changed = { by: owner, text: rest, ...(over && { over }) }
  const parts = (own ? before : [...before, changed])
    .map((part) => (part === own ? changed : part))
    // Somebody has gone on in the other's line.
    .filter((part) => part === changed || !part.text || !holds(rest, part.text))
  const joined = parts.reduce(
    (all, part) => (holds(all, part.text) ? all : [all, part.text].filter(Boolean).join('\n')),
    '',
  )
  return { parts, text: joined || null }
}
