import { expect, it } from 'vitest'
import { now } from '../../common/clock'
import { getDateEnd, getDayAfter, getModelDateString } from '../../common/dates'
import { openOffice } from '../../model/office.fixture'
import { getVisitsAfterService, getVisitsOfLeavingCarer } from '../../model/visit/leftBehind'
import type { VisitRecord } from '../../model/visit/VisitRecord'

it('names exactly the visits that the back end then releases', async () => {
  const office = await openOffice('manager')
  const ask = await office.as('manager')
  const idsOf = (visits: VisitRecord[]) => visits.map(({ id }) => id!).toSorted((one, other) => one - other)
  /** The ids of all matching visits from yesterday on. */
  const withCarer = async (isMeant: (visit: VisitRecord) => boolean) => {
    const range = `${Number(getDayAfter(now(), -1))}/${Number(getDayAfter(now(), 10))}`
    return idsOf((await ask<VisitRecord[]>('GET', `visits/rangeAll/${range}`)).filter(isMeant))
  }
  const without = (before: unknown[], after: unknown[]) => before.filter((id) => !after.includes(id))

  const end = getDateEnd(getDayAfter(now(), 2))
  const isOfClient = (visit: VisitRecord) => visit.client_id === 8 && visit.nurse_id !== null
  const ofClient = await getVisitsAfterService(8, end)
  const clientBefore = await withCarer(isOfClient)
  const clientServiceInformation = { serviceEndDate: getModelDateString(end) }
  await ask('PUT', 'clients/releaseAllocatedVisits/8', { clientServiceInformation })
  expect(ofClient.allocated.length).toBeGreaterThan(0)
  const clientAfter = await withCarer(isOfClient)
  expect(without(clientBefore, clientAfter)).toEqual(idsOf(ofClient.allocated))
  expect(ofClient.staying.length).toBeGreaterThan(0)
  expect(clientAfter).toEqual(expect.arrayContaining(idsOf(ofClient.staying)))

  const isOfCarer = (visit: VisitRecord) => visit.nurse_id === 21 || visit.additionalUsers.includes(21)
  const ofCarer = await getVisitsOfLeavingCarer(21)
  const carerBefore = await withCarer(isOfCarer)
  await ask('PUT', 'nurses/releaseAllocatedVisits/21', { enabled: false })
  const carerAfter = await withCarer(isOfCarer)
  expect(without(carerBefore, carerAfter)).toEqual(idsOf(ofCarer.allocated))
  // The visit under way stays, because its notes are on the phone.
  expect(ofCarer.begun).toHaveLength(1)
  expect(carerAfter).toContain(ofCarer.begun[0]!.id)
})

it('lets a carer leave whose visits a back end sends as null, because there are none', async () => {
  const office = await openOffice('manager')
  office.network = () => Promise.resolve(new Response('null'))
  expect(await getVisitsOfLeavingCarer(21)).toEqual({ allocated: [], staying: [], begun: [] })
})
