import { expect, test } from 'vitest'
import { Pen } from './Pen'

const at = (x: number, y: number) => ({ x, y })

test('a finger held still draws one dot, a moving one draws a line from frame to frame', () => {
  const pen = new Pen()
  expect(pen.next()).toBeNull()
  pen.press(at(10, 20))
  expect(pen.next()).toEqual({ from: at(10, 20), to: at(10, 20) })
  expect(pen.next()).toBeNull()
  pen.move(at(11, 20))
  pen.move(at(14, 22))
  expect(pen.next()).toEqual({ from: at(10, 20), to: at(14, 22) })
  expect(pen.next()).toBeNull()
  pen.lift()
  pen.move(at(50, 50))
  expect(pen.next()).toBeNull()
})

test('leaving the surface ends the stroke, and coming back does not continue it', () => {
  const pen = new Pen()
  pen.press(at(225, 400))
  expect(pen.next()).not.toBeNull()
  pen.move(at(226, 400))
  expect(pen.next()).toBeNull()
  pen.move(at(200, 390))
  expect(pen.next()).toBeNull()
  pen.press(at(200, 390))
  pen.move(at(190, 390))
  expect(pen.next()).toEqual({ from: at(200, 390), to: at(190, 390) })
})
