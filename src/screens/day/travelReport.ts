import { getDistanceFromKilometers } from '../../common/distances'
import { EModeDuration, Numpad } from '../../ui/numpad'
import type { NumpadOptions } from '../../ui/numpad/Numpad'

/** How each number of a travel report opens on the keypad, and what the keypad's entry means. */
export interface TravelNumber {
  open: (stored: number) => NumpadOptions
  read: (numpad: Numpad) => number
}

/** Metres, typed in the organisation's unit. */
export const distance: TravelNumber = {
  open: (metres) => ({
    value: metres > 0 ? getDistanceFromKilometers(metres / 1000).toFixed(2) : 0,
    maxValueLength: 5,
  }),
  read: (numpad) => Math.round((Number(numpad.getValue()) / getDistanceFromKilometers(1)) * 1000),
}

/** Milliseconds. */
export const travelTime: TravelNumber = {
  open: (value) => ({ value, mode: EModeDuration, allowEmpty: true }),
  read: (numpad) => numpad.getTimeValue(),
}

export const passengers: TravelNumber = {
  open: (value) => ({ value, maxValueLength: 3, showComma: false }),
  read: (numpad) => Number(numpad.getValue()),
}

/** What "Done" stores. A number that was only looked at stays as it is, even if the keypad shows fewer digits of it. */
export function takeTyped({ open, read }: TravelNumber, stored: number, numpad: Numpad) {
  const isTyped = numpad.getValue() !== new Numpad(open(stored)).getValue()
  return isTyped ? read(numpad) : stored
}
