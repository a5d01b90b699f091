import { beforeAll, expect, test } from 'vitest'
import { TIME_DAY } from '../../common/constants'
import { RequestError } from '../../common/http'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { getCreationFailure } from './creationFailure'

// The phone is in Helsinki, two hours ahead.
beforeAll(() => setTenantSettings({ timezone: 'Europe/Dublin' }))

const day = new Date(2027, 0, 4).getTime()
/** The last moment of that day for the organisation. */
const endOfService = Date.parse('2027-01-04T23:59:59.999Z')

const refusal = (errors: Record<string, string>, data?: unknown) =>
  new RequestError('error', { url: 'visits', status: 400, responseText: JSON.stringify({ errors, data }) })
const absence = (description: string, ...[startTime, endTime]: number[]) =>
  JSON.stringify({ description, startTime, endTime })

test.each([
  [new RequestError('timeout', { url: 'visits' }), 'Connection error'],
  [
    new RequestError('timeout', { url: 'visits', mayDouble: true }),
    'This may already be saved. Check before you save again.',
  ],
  [refusal({ 2006: '' }), 'Visit(s) already exist during the given time'],
  [
    refusal({ 2011: '' }, [absence('In <b>hospital</b>', day), absence('Away', day, day + 2 * TIME_DAY)]),
    'Visit is during following absences: In <b>hospital</b> 4 Jan 2027->, Away 4 Jan 2027–6 Jan 2027',
  ],
  [refusal({ 2012: '' }, [endOfService]), "Visit is after client's service has ended at: 4 Jan 2027"],
  [refusal({ 2004: 'No carer' }), 'Illegal arguments! (No carer)'],
])('why a visit was refused: %s', (error, text) => {
  expect(getCreationFailure(error)[0]).toBe(text)
})
