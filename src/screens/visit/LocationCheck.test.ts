import type { ReactElement } from 'react'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { setClock } from '../../common/clock'
import { Visit } from '../../model/visit/Visit'
import { TestClock } from '../../offline/device.fixture'
import { setPositionSource, SimulatedPositions } from '../../platform/position'
import { regions } from '../../ui/regions'
import { LocationCheck } from './LocationCheck'
import { askForPlace } from './LocationCheckDialog'

let clock: TestClock
let positions: SimulatedPositions

beforeEach(() => {
  clock = new TestClock()
  positions = new SimulatedPositions()
  setPositionSource(positions)
})
afterEach(() => {
  setPositionSource(null)
  setClock()
})

function begin() {
  const check = new LocationCheck({ lat: 60, lng: 25 })
  return { check, stop: check.start() }
}
const fix = (accuracy: number, latitude = 60) => positions.moveTo(latitude, 25, 0, accuracy)

test('the best fix counts, and a good one ends the search', () => {
  const { check } = begin()
  for (const accuracy of [0, 40, 30, 35, 0]) fix(accuracy)
  expect(check.best.accuracy).toBe(30)
  expect([check.isSearching, check.isInside]).toEqual([true, true])
  fix(25.5)
  expect(check.isSearching).toBe(true)
  fix(25, 60.01)
  expect([check.isSearching, check.isInside, positions.isWatched]).toEqual([false, false, false])
})

test('after ten seconds the carer can go on, with or without a fix', async () => {
  const { check, stop } = begin()
  await clock.pass(9000)
  expect([check.isSearching, check.secondsLeft]).toEqual([true, 1])
  await clock.pass(1000)
  expect([check.isSearching, check.hasFix]).toEqual([false, false])
  fix(60)
  expect(check.best.accuracy).toBe(60)
  stop()
  expect(positions.isWatched).toBe(false)
})

test("a device without positions doesn't keep the carer waiting", () => {
  setPositionSource(null)
  expect(begin().check.isSearching).toBe(false)
})

test.each([
  ['starts the visit anyway', 'onAction', true],
  ['closes the question', 'onClose', false],
] as const)('a carer who is elsewhere and %s', async (_case, button, isStarted) => {
  const asking = askForPlace(new Visit(), { lat: 60, lng: 25 })
  const { props } = regions.modals[0]!.view as ReactElement<Record<typeof button, () => void>>
  props[button]()
  expect((await asking) !== null).toBe(isStarted)
})
