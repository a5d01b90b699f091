/** Taps within this time of each other, in milliseconds, are one double tap. */
const longest = 500

let last = -longest
let changing = -longest

/** Call this when something else appears under the finger: it must not receive the rest of a double tap. */
export function keepDoubleTap() {
  changing = last
}

// Uses the times of the taps themselves, because a busy phone handles the second one late.
function check(event: PointerEvent) {
  // Clicks by keyboard and screen reader have a `detail` of 0. On links, Firefox sends 1, but no pointer type.
  if (!event.detail || event.pointerType === '') return
  // A mouse counts the clicks in one place. A quick one elsewhere is meant for what is there.
  const isMeant = event.pointerType === 'mouse' && event.detail === 1
  if (isMeant || event.timeStamp - changing >= longest) {
    last = event.timeStamp
    return
  }
  event.preventDefault()
  event.stopPropagation()
}
globalThis.addEventListener?.('click', check, true)

/** A tap this close to the one before, in milliseconds and pixels, is the second half of a double tap. */
const near = { time: 350, place: 30 }

/**
 * Whether a click is the second half of a double tap. `detail` counts the clicks of a mouse, but on an iPhone it is 1
 * for every tap.
 */
export function isSecondTap(event: MouseEvent, before: MouseEvent | null) {
  if (event.detail !== 1 || !before) return event.detail > 1
  const distance = Math.hypot(event.clientX - before.clientX, event.clientY - before.clientY)
  return event.timeStamp - before.timeStamp < near.time && distance < near.place
}
