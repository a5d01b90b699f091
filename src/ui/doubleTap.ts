/** Taps that follow each other more quickly than this, in milliseconds, are one double tap. */
const longest = 500

let last = -longest
let changing = -longest

/** Told when something else comes under the finger: a double tap on what was there before must not reach it. */
export function keepDoubleTap() {
  changing = last
}

// The times of the taps themselves: a busy phone hears of the second one late.
function check(event: MouseEvent) {
  // The keyboard and screen readers send clicks that count no taps.
  if (!event.detail) return
  if (event.timeStamp - changing >= longest) {
    last = event.timeStamp
    return
  }
  event.preventDefault()
  event.stopPropagation()
}
globalThis.addEventListener?.('click', check, true)
