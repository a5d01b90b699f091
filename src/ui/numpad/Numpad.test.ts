import { expect, test } from 'vitest'
import { EModeDuration, EModeTime, EMPTYSTRING, Numpad, type NumpadOptions } from './Numpad'

function press(options: NumpadOptions, keys: string) {
  const numpad = new Numpad(options)
  for (const key of keys) {
    if (key === 'C') numpad.clear()
    else if (key === '.') numpad.typeComma()
    else numpad.type(key)
  }
  return numpad
}

const optional = { allowEmpty: true }

test.each<[NumpadOptions, keys: string, value: () => string]>([
  [{ value: 12 }, '3', () => '123'],
  [{ value: '0' }, '7', () => '7'],
  [{ value: 12, maxValueLength: 3 }, '34', () => '123'],
  [{ value: 36 }, '.6.5', () => '36.65'],
  [{ value: 36, showComma: false }, '.6', () => '366'],
  [{ value: 5 }, 'C', () => '0'],
  [{ value: 5 }, 'C.5', () => '0.5'],
  [{ value: 'abc' }, '', () => ''],
  [optional, '', EMPTYSTRING],
  [optional, '.', EMPTYSTRING],
  [optional, '5', () => '5'],
  [{ ...optional, value: 0 }, '', () => '0'],
  [{ ...optional, value: 5 }, 'C', EMPTYSTRING],
])('number keypad %j: "%s"', (options, keys, value) => {
  expect(press(options, keys).getValue()).toBe(value())
})

const at = (hours: number, minutes: number): NumpadOptions => ({
  mode: EModeTime,
  value: new Date(2024, 2, 5, hours, minutes).getTime(),
})
const lasting = (minutes: number): NumpadOptions => ({ mode: EModeDuration, value: minutes * 60_000 })

test.each<[string, NumpadOptions, keys: string, value: string]>([
  ['nothing typed', at(14, 5), '', '1405'],
  ['the rest stays', at(14, 5), '1', '1405'],
  ['a whole time', at(14, 5), '09', '0905'],
  ['no 3x:00', at(9, 30), '3', '0930'],
  ['no 24:00', at(9, 30), '241', '2130'],
  ['no 23:60', at(9, 30), '23659', '2359'],
  ['a fifth digit', at(9, 30), '23591', '2359'],
  ['C, then some', at(9, 30), 'C1', '1000'],
  ['a duration', lasting(61), '', '0101'],
  ['no value', { mode: EModeDuration }, '', '0000'],
])('time keypad, %s', (_case, options, keys, value) => {
  const numpad = press(options, keys)
  expect(numpad.getValue()).toBe(value)
  expect(numpad.isComplete).toBe(true)
})

test('hours and minutes become milliseconds', () => {
  expect(press(at(14, 5), '0930').getTimeValue()).toBe(34_200_000)
  expect(press(lasting(61), '').getTimeValue()).toBe(3_660_000)
})

test('typed digits and those still shown must form a valid time together', () => {
  expect(press(at(9, 30), '2').getValue()).toBe('2930')
  expect(press(at(9, 30), '2').isComplete).toBe(false)
  expect(press(at(9, 30), '21').isComplete).toBe(true)
})

test("a duration of over a day doesn't show, and is typed in full or not at all", () => {
  const day = lasting(25 * 60)
  expect([press(day, '').isComplete, press(day, '').getTimeValue()]).toEqual([true, 0])
  expect([press(day, '02').isComplete, press(day, '0215').isComplete]).toEqual([false, true])
})

test.each([
  ['midnight shown', at(0, 0), '', true],
  ['midnight typed', at(9, 30), '0000', true],
  ['cleared, then a zero typed', at(9, 30), 'C0', true],
  ['cleared', at(0, 0), 'C', false],
])('midnight counts only if it is meant: %s', (_case, options, keys, isMeant) => {
  const numpad = press(options, keys)
  expect([numpad.getTimeValue(), numpad.isComplete]).toEqual([0, isMeant])
})
