import { expect, test } from 'vitest'
import { joinTexts } from './joinTexts'

test.each([
  ['Slept', 'Slept\nAte', 'Slept\nFell', 'Slept\nAte\nFell'],
  ['', 'Fell', 'Fell in the kitchen', 'Fell\nFell in the kitchen'],
  // Each side changes and removes only its own lines.
  ['Gave 10 mg', 'Gave 5 mg', 'Gave 10 mg\nAte', 'Gave 5 mg\nAte'],
  ['Slept\nAte', 'Slept', 'Slept well\nAte', 'Slept well'],
  ['Slept', 'Slept\nCalled', 'Slept badly, fell', 'Slept badly, fell\nCalled'],
  ['Slept wel', 'Slept well', 'Slept wel, fell', 'Slept well, fell'],
  ['Gave 5 mg', 'Gave 10 mg', 'Gave five', 'Gave 10 mg\nGave five'],
  ['Slept', 'Slept well', 'Slept badly', 'Slept well\nSlept badly'],
  ['14', '15', '140/80', '15\n140/80'],
  ['Gave 5', 'Gave 6', 'Gave 5 1/2', 'Gave 6\nGave 5 1/2'],
  ['Of another client', '', 'Of another client\nAte', 'Ate'],
  ['A\nB\nC', 'A\nC', 'A\nB\nC\nD', 'A\nC\nD'],
  ['A\nB', 'B', 'A', ''],
  [undefined, 'Slept well', 'Slept', 'Slept well'],
  [undefined, 'Slept', 'Fell', 'Slept\nFell'],
])('"%s" changed to "%s" by one and "%s" by the other: "%s"', (before, first, second, joined) => {
  expect(joinTexts(first, second, before) ?? '').toBe(joined)
})

test('joins the longest notes at once, since everybody waits for it', () => {
  const [before, first, second] = ['a', 'b', 'c'].map((letter) =>
    Array.from({ length: 40_000 }, (_, place) => letter + place.toString(36)),
  )
  const joined = joinTexts(first!.join('\n'), second!.join('\n'), before!.join('\n'))
  expect(joined).toBe([...first!, ...second!].join('\n'))
}, 4000)
