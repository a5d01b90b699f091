import { expect, test } from 'vitest'
import { isInApp } from './links'

test.each([
  ['#visits', true],
  ['visits', true],
  ['#profile', true],
  ['https://example.org', false],
  ['file:///guide.pdf', false],
  ['mailto:help@example.org', false],
  ['tel:+353209100001', false],
  [null, false],
])('a click on "%s" stays in the app: %s', (href, stays) => {
  expect(isInApp(href)).toBe(stays)
})
