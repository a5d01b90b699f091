import { beforeAll, expect, it } from 'vitest'
import { RequestError } from '../../common/http'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { newVisitRefusals } from './newVisitRefusals'

// The browser is in Helsinki, two hours ahead.
beforeAll(() => setTenantSettings({ timezone: 'Europe/Dublin' }))

const at = (day: number) => new Date(2026, 5, day).getTime()
const absence = (description: string, endTime?: number) =>
  JSON.stringify({ description, startTime: at(1), endTime })

it.each<[number, unknown[], string]>([
  [2006, [], 'Visit(s) already exist during the given time'],
  [
    2011,
    [absence('Holiday', at(5)), absence('Hospital')],
    'Visit is during following absences: Holiday 1 Jun 2026–5 Jun 2026, Hospital 1 Jun 2026->',
  ],
  [
    2012,
    [Date.parse('2026-06-03T22:59:59.999Z')],
    "Visit is after client's service has ended at: 3 Jun 2026",
  ],
  [2004, [], 'Illegal arguments! (x)'],
])('says why a new visit is refused: %i', (code, data, text) => {
  const responseText = JSON.stringify({ errors: { [code]: 'x' }, data })
  expect(newVisitRefusals(new RequestError('error', { status: 400, responseText, url: '' }))).toEqual([text])
})
