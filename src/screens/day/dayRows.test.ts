import { expect, test } from 'vitest'
import { TestBackEnd } from '../../offline/backEnd.fixture'
import { startPhone } from '../../offline/phone.fixture'

const at = (hours: number) => new Date(2027, 2, 4, hours).getTime()

test('a work shift comes after the visits that begin before its end', async () => {
  const { WorkShift, MobileVisit } = await startPhone(new TestBackEnd())
  const { orderRows } = await import('./dayRows')
  const visits = [8, 9, 10].map((hour) => new MobileVisit({ plannedStartTime: at(hour) }))
  const shift = new WorkShift({ plannedStartTime: at(7), plannedEndTime: at(9) })
  expect(orderRows(visits, [shift])).toEqual([visits[0], visits[1], shift, visits[2]])
})
