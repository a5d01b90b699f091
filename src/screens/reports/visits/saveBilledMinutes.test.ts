import { afterEach, expect, it, vi } from 'vitest'
import { openOffice } from '../../../model/office.fixture'
import type { ShareRecord } from '../../../model/report/VisitReport'
import type { VisitRecord } from '../../../model/visit/VisitRecord'
import { getShares, getSummary } from '../requests'
import { saveBilledMinutes } from './saveBilledMinutes'
import { totalsByPerson } from './totalsByPerson'

afterEach(() => vi.unstubAllGlobals())

const yesterday = { startDate: '2026-06-16', endDate: '2026-06-16' }

it('sets the billed time of each carer of a visit and changes nothing else', async () => {
  const office = await openOffice('manager')
  const ask = await office.as('manager')
  const read = async () => (await getShares(yesterday, 'client', {})).visits
  const [main, next] = (await getShares(yesterday, 'client', { status: 'OK' })).visits as [
    ShareRecord,
    ShareRecord,
  ]
  const address = `api/v2/visits/${main.visitId}`
  const additional = { ...main, nurseId: next.nurseId }
  const before = await ask<VisitRecord>('PUT', `${address}?updateRecurrence=ONLY_THIS`, {
    additionalUsers: [next.nurseId],
  })
  const shares = await read()

  await saveBilledMinutes(additional, 840)
  await saveBilledMinutes(main, 0)
  const billed = (await read()).filter(({ visitId }) => visitId === main.visitId)
  expect(billed.map((share) => [share.nurseId, share.billed, share.billedByHand])).toEqual([
    [main.nurseId, 0, true],
    [next.nurseId, 840, true],
  ])
  const { serviceValues, actualStartTime, actualEndTime, notes, status, services } = before
  expect(await ask('GET', address)).toMatchObject({
    serviceValues,
    actualStartTime,
    actualEndTime,
    notes,
    status,
    services,
  })

  await saveBilledMinutes(additional, null)
  await saveBilledMinutes(main, null)
  expect(await read()).toEqual(shares)
})

it('sends the whole visit to a back end that may empty missing fields, and accepts an empty answer', async () => {
  const office = await openOffice('manager')
  office.becomeOwn()
  const [share] = (await getShares(yesterday, 'client', { status: 'OK' })).visits
  const visit = await (await office.as('manager'))('GET', `api/v2/visits/${share!.visitId}`)
  const bodies: unknown[] = []
  office.network = async ({ method, body }, go) => {
    if (method !== 'PUT') return go()
    bodies.push(JSON.parse(body!))
    return Response.json({})
  }
  expect(await saveBilledMinutes(share!, 45)).toBeNull()
  expect(bodies).toEqual([{ ...visit, billableTime: 45 }])
})

it('returns the minutes that a colleague has set since the list was read', async () => {
  await openOffice('manager')
  const [share] = (await getShares(yesterday, 'client', { status: 'OK' })).visits
  expect(await saveBilledMinutes(share!, 45, [null])).toBeNull()
  expect(await saveBilledMinutes(share!, 30, [null])).toEqual({ theirs: 45 })
  expect(await saveBilledMinutes(share!, 30, [null, 45])).toBeNull()
})

it('the billed hours of clients and carers agree, and so do a list and its summary', async () => {
  await openOffice('manager')
  const sums = await Promise.all(
    (['client', 'carer'] as const).map(async (by) => {
      const [{ rows }, { visits }] = await Promise.all([
        getSummary(yesterday, by, {}),
        getShares(yesterday, by, {}),
      ])
      const listed = new Map(totalsByPerson(visits, by).map(({ person, ...totals }) => [person, totals]))
      for (const { clientId, nurseId, cancelled, ...sum } of rows)
        expect(listed.get(clientId ?? nurseId)).toEqual(sum)
      return rows.reduce((sum, { billed }) => sum + billed, 0)
    }),
  )
  expect(sums[0]).toBeGreaterThan(0)
  expect(sums[1]).toBe(sums[0])
})
