/** Slow answers are worked out and sent in steps, so that other requests get their turn in between. */

export const isGenerator = (answer: unknown): answer is Generator =>
  Object.prototype.toString.call(answer) === '[object Generator]'

let lastTurn: Promise<unknown> = Promise.resolve()
/**
 * Waits for a turn of the event loop that no other piece of work uses. Each turn accepts only one new connection: if one
 * turn did many pieces of work, new connections would wait for every request on the old ones.
 */
export const ownTurn = () =>
  (lastTurn = lastTurn.then(() => new Promise((resolve) => void setImmediate(resolve))))

/** An answer as text, in parts: a whole year's data doesn't fit into one string. */
export async function* partsOf(answer: object) {
  let mark = '{'
  for (const [name, value] of Object.entries(answer)) {
    yield `${mark}${JSON.stringify(name)}:`
    mark = ','
    if (!isGenerator(value)) {
      yield JSON.stringify(value)
      continue
    }
    let start = '['
    for (const part of value as Generator<unknown[]>) {
      if (part.length) yield start + JSON.stringify(part).slice(1, -1)
      if (part.length) start = ','
      await ownTurn()
    }
    yield start === '[' ? '[]' : ']'
  }
  yield '}'
}
