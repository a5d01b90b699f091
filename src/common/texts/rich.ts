import { fillPlaces, openText, type TextKey, type Values } from '.'

interface TextPiece {
  text: string
  /** The word of the tag around the piece: "link" for `<link>...</link>`. */
  tag?: string
}

/**
 * A text with tagged parts, cut into pieces. Only the text itself has tags: the values are filled in after the cut and
 * stay plain text, whatever a client's name may hold.
 */
export function richText(key: TextKey, values?: Values): TextPiece[] {
  const pieces: TextPiece[] = []
  const open = openText(key, values)
  let at = 0
  for (const { 0: whole, 1: tag, 2: inside, index } of open.matchAll(/<(\w+)>(.*?)<\/\1>/gs)) {
    if (index > at) pieces.push({ text: fillPlaces(open.slice(at, index), values) })
    pieces.push({ text: fillPlaces(inside!, values), tag })
    at = index + whole.length
  }
  if (at < open.length) pieces.push({ text: fillPlaces(open.slice(at), values) })
  return pieces
}
