import { afterEach, expect, test } from 'vitest'
import { setClock, setTime } from '../../../common/clock'
import { parseQueryString } from '../../../common/navigation/patterns'
import { getPlanningAddress, readPlanningAddress } from './planningAddress'

afterEach(() => setClock())

test.each([
  ['date=2021-03-14&mode=week', 'visits?date=2021-03-14&mode=week'],
  ['date=2021-03-01&team=12', 'visits?date=2021-03-01&team=12&mode=day'],
  ['date=2021-03-01&team=all&mode=WEEK', 'visits?date=2021-03-01&mode=day'],
  ['date=soon&team=12/../1', 'visits?date=2027-03-10&mode=day'],
  ['', 'visits?date=2027-03-10&mode=day'],
])('"%s" opens %s', (query, address) => {
  setTime(new Date(2027, 2, 10, 23, 30).getTime())
  expect(getPlanningAddress(readPlanningAddress(parseQueryString(query)))).toBe(address)
})
