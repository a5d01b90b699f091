import { expect, it } from 'vitest'
import { getDateEnd, getDayAfter, getModelDateString } from '../../common/dates'
import { now } from '../../common/clock'
import { openOffice } from '../../model/office.fixture'
import { getVisitsAfterService, getVisitsOfLeavingCarer } from '../../model/visit/leftBehind'
import type { VisitRecord } from '../../model/visit/VisitRecord'

/** What the question says must be what the back end then does. */
it('names exactly the visits that lose their carer', async () => {
  const office = await openOffice('manager')
  const ask = await office.as('manager')
  const carerOf = async ({ id }: VisitRecord) => (await ask<VisitRecord>('GET', `visits/${id}`)).nurse_id
  const carersOf = (visits: VisitRecord[]) => Promise.all(visits.map(carerOf))

  const end = getDateEnd(getDayAfter(now(), 2))
  const ofClient = await getVisitsAfterService(8, end)
  expect(ofClient.allocated.length).toBeGreaterThan(0)
  const clientServiceInformation = { serviceEndDate: getModelDateString(end) }
  await ask('PUT', 'clients/releaseAllocatedVisits/8', { clientServiceInformation })
  expect(new Set(await carersOf(ofClient.allocated))).toEqual(new Set([null]))
  expect((await getVisitsAfterService(8, end)).allocated).toEqual([])

  // The first carer has a visit under way, with notes on the phone.
  const ofCarer = await getVisitsOfLeavingCarer(21)
  expect([ofCarer.allocated.length > 0, ofCarer.begun.length]).toEqual([true, 1])
  await ask('PUT', 'nurses/releaseAllocatedVisits/21', { enabled: false })
  expect(await carersOf(ofCarer.allocated)).not.toContain(21)
  expect((await getVisitsOfLeavingCarer(21)).allocated).toEqual([])
  expect(await carersOf(ofCarer.begun)).toEqual([21])
})
