import { runInAction } from 'mobx'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { vl } from '../../common/vl'
import { openOffice } from '../../model/office.fixture'
import { Nurse } from '../../model/user/Nurse'
import { Visit } from '../../model/visit/Visit'
import type { VisitRecord, VisitStatus } from '../../model/visit/VisitRecord'
import { getCarerMarker } from './carerMarker'

const carer = new Nurse({ id: 1, firstnames: 'Maeve', lastname: 'Carrickvane' })

beforeEach(async () => {
  await openOffice()
  vl.settings().set('companyAddress.latitude', 30)
  runInAction(() => {
    vl.clientCollection!.reset([
      { id: 1, clientAddress: { latitude: 10, longitude: 11 } },
      { id: 2, clientAddress: { latitude: 20, longitude: 21 } },
      { id: 3, clientAddress: { latitude: 0, longitude: 0 } },
    ] as never)
  })
})
afterEach(() => vi.unstubAllGlobals())

const at = (client_id: number, status: VisitStatus, more: Partial<VisitRecord> = {}) =>
  new Visit({ client_id, status, nurse_id: 1, ...more })
/** Another carer's visit, on which carer 1 helps. */
const helping = (client_id: number, status: VisitStatus) =>
  at(client_id, 'NOT_STARTED', {
    nurse_id: 2,
    additionalUsers: [1],
    additionalNurseActivities: [{ nurseId: 1, status } as never],
  })

test.each([
  ['before the first visit at the office', () => [at(1, 'NOT_STARTED')], ['idle', 30]],
  ['at the latest visit that has started', () => [at(1, 'OK'), at(2, 'STARTED')], ['busy', 20]],
  ['done for the day', () => [at(1, 'OK'), at(2, 'OK')], ['complete', 20]],
  ['cancelled visits are not done', () => [at(1, 'CANCELLED')], ['idle', 10]],
  ['own visits done, though still helping', () => [at(1, 'OK'), helping(2, 'STARTED')], ['complete', 20]],
  ['helping somebody else', () => [helping(1, 'STARTED'), at(2, 'NOT_STARTED')], ['busy', 10]],
  ['a started visit without a place', () => [at(1, 'OK'), at(3, 'STARTED')], null],
  ['only unknown clients', () => [at(9, 'STARTED')], null],
])('%s', (_case, visits, shown) => {
  const marker = getCarerMarker(carer, visits())
  expect(marker && [marker.state, marker.place.latitude]).toEqual(shown)
})
