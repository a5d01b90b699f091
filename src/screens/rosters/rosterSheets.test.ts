import { expect, it } from 'vitest'
import { getDateTimeString } from '../../common/dates'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { Client } from '../../model/client/Client'
import { Nurse } from '../../model/user/Nurse'
import { Visit } from '../../model/visit/Visit'
import { getTimes, isAway, makeSheets } from './rosterSheets'

const carer = (id: number, lastname: string) => new Nurse({ id, lastname })
const visit = (id: number, plannedStartTime: number, sheetsOf: number[]) => ({
  ...new Visit({ id, plannedStartTime, plannedEndTime: plannedStartTime + 10 }).toJSON(),
  sheetsOf,
})

it('sorts the sheets by name, and the visits on each by time', () => {
  const visits = [visit(11, 300, [1]), visit(12, 100, [1, 2]), visit(13, 200, [2])]
  const sheets = makeSheets(visits, [carer(1, 'Walsh'), carer(2, 'Byrne'), carer(3, 'Quinn')])
  expect(sheets.map((sheet) => `${sheet.carer.getFullName()} ${sheet.visits.map(({ id }) => id)}`)).toEqual([
    'Byrne 12,13',
    'Walsh 12,11',
  ])
})

it("gives times in the organisation's time zone, not the browser's", () => {
  setTenantSettings({ country: 'IE', timezone: 'Asia/Tokyo' })
  const [plannedStartTime, plannedEndTime] = ['2026-06-30T15:30Z', '2026-06-30T16:00Z'].map(Date.parse)
  const times = getTimes(new Visit({ plannedStartTime, plannedEndTime }))
  expect(times.map(getDateTimeString)).toEqual(['1 Jul 2026 00:30:00', '1 Jul 2026 01:00:00'])
})

it.each([
  ['in hospital, no end known', 50, null, true],
  ['back at the moment of the visit', 50, 100, false],
  ['leaves after it', 110, 200, false],
])('knows whether the client is absent: %s', (_, startTime, endTime, isAbsent) => {
  const client = new Client({
    id: 1,
    interruptions: [{ id: 1, description: '', startTime, endTime, client: 1 }],
  })
  expect(isAway(client, new Visit({ plannedStartTime: 100, plannedEndTime: 110 }))).toBe(isAbsent)
})
