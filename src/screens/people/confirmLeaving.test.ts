import { expect, test } from 'vitest'
import { hashHistory } from '../../common/navigation/HashHistory'
import { regions } from '../../ui/regions'
import { confirmLeaving } from './confirmLeaving'

test('a question that is late does not open on the page of somebody else', async () => {
  const isHere = hashHistory.watch()
  const released = '3 visits will be released.'
  const leaving = { isHere, title: 'End service?', action: 'End', released, begun: [], nameOf: () => '' }
  void confirmLeaving(leaving)
  expect(regions.modals).toHaveLength(1)
  hashHistory.run()
  expect(await confirmLeaving(leaving)).toBe(false)
  expect(regions.modals).toHaveLength(1)
})
