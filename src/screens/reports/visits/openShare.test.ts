import { afterEach, expect, it, vi } from 'vitest'
import { openOffice } from '../../../model/office.fixture'
import type { ShareRecord } from '../../../model/report/VisitReport'
import { hideAllModals, regions } from '../../../ui/regions'
import { openNewVisit } from '../../schedule'
import { getShares } from '../requests'
import { findVisit, openShare } from './openShare'
import { keyOfShare, totalsByPerson } from './totalsByPerson'

afterEach(() => vi.unstubAllGlobals())

it('tells apart two visits that a client has at the same time', async () => {
  const manager = await (await openOffice()).as('manager')
  const slotStartTime = Date.parse('2026-06-25T03:00Z')
  const slot = { slotStartTime, slotEndTime: slotStartTime + 3_600_000, duration: 60 }
  const recurrenceInfo = { ...slot, recurrence: { frequency: 'days: 1' } }
  for (const description of ['Wash', 'Cook'])
    await manager('POST', 'api/v2/visits', { client_id: 1, description, recurrenceInfo })
  const days = { startDate: '2026-06-26', endDate: '2026-06-26' }
  const { visits } = await getShares(days, 'client', { clientId: '1', status: 'UNALLOCATED' })
  const both = visits.filter(({ plannedStartTime }) => plannedStartTime === slotStartTime + 24 * 3_600_000)
  expect(new Set(both.map(keyOfShare)).size).toBe(2)
  expect(totalsByPerson(both, 'client')).toMatchObject([{ visits: 2 }])
  const found = await Promise.all(both.map(findVisit))
  expect(new Set(found.map((visit) => visit?.get('description')))).toEqual(new Set(['Wash', 'Cook']))

  // A visit that is found late doesn't replace the one that the user has opened since.
  const open = (share: ShareRecord) => openShare(share, () => undefined)
  for (const openNext of [() => open({ ...both[1]!, visitId: 5 }), () => Promise.resolve(openNewVisit())]) {
    const click = open(both[0]!)
    await openNext()
    const opened = regions.modals
    await click
    expect(opened).toHaveLength(1)
    expect(regions.modals).toBe(opened)
    hideAllModals()
  }
})
