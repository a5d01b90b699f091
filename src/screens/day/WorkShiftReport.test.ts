import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { TestBackEnd } from '../../offline/backEnd.fixture'
import { settle } from '../../offline/device.fixture'
import { startPhone, type TestPhone } from '../../offline/phone.fixture'

const today = new Date(2027, 0, 4).getTime()
const at = (hours: number, minutes = 0) => today + (hours * 60 + minutes) * 60_000
const planned = {
  plannedStartTime: at(7),
  plannedEndTime: at(15),
  recurrenceInfo: { recurrenceId: 3, origSlotStart: at(7) },
}
const properties = { mobileShowWorkShiftRowsInVisitList: 'true', mobileShowTravelReports: 'true' }

let backEnd: TestBackEnd
let phone: TestPhone

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  backEnd = new TestBackEnd()
  phone = await startPhone(backEnd, { properties })
})
afterEach(() => vi.unstubAllGlobals())

async function openReport() {
  const { CarerDay } = await import('./CarerDay')
  const { WorkShiftReport } = await import('./WorkShiftReport')
  const day = new CarerDay()
  day.open()
  await settle()
  await phone.clock.pass(500)
  const shift = day.shownWorkShifts!.at(0)!
  return { day, shift, report: new WorkShiftReport(day, shift) }
}

/** The phone knows a planned shift, and is without network from then on. */
async function planShift() {
  new phone.WorkShift(planned).set('notes', null)
  await phone.pouchManager.flush()
  backEnd.network = 'off'
}

test('the office gets only the latest report, and only once, even if the day was refreshed meanwhile', async () => {
  await planShift()
  const { day, report } = await openReport()
  report.change({ actualStartTime: at(15, 30) })
  expect(await report.save()).toBe(false)
  expect(report.failure).toEqual(['End time should be later than start.'])
  report.change({ actualStartTime: at(7, 10), 'travelReport.distance': 12_500 })
  day.refreshVisits()
  await phone.clock.pass(500)
  expect(await report.save()).toBe(true)
  expect(day.shownWorkShifts!.map((shift) => shift.get('status'))).toEqual(['OK'])

  // The app restarts before the network is back.
  phone = await startPhone(backEnd, { properties, device: phone.device, time: phone.clock.time })
  const again = await openReport()
  again.report.change({ 'travelReport.distance': 13_500 })
  expect(again.shift.get('travelReport.distance')).toBe(12_500)
  expect(await again.report.save()).toBe(true)
  backEnd.network = 'on'
  await phone.clock.pass(90_000)
  const reported = [...backEnd.shifts.values()]
  expect(reported).toHaveLength(1)
  expect(reported[0]).toMatchObject({
    ...planned,
    status: 'OK',
    actualStartTime: at(7, 10),
    actualEndTime: at(15),
    travelReport: { distance: 13_500, travelTime: 0, additionalPassengers: 0 },
  })
})

test('entries that were typed but not reported are there the next time', async () => {
  await planShift()
  const { report } = await openReport()
  report.change({ actualStartTime: at(7, 10) })
  const next = await openReport()
  expect(next.report.get('actualStartTime')).toBe(at(7, 10))
  expect(next.shift.isNotStarted()).toBe(true)
})

test('entries that were typed but not reported wait while the next carer has the phone', async () => {
  await planShift()
  const { report } = await openReport()
  report.change({ actualStartTime: at(7, 10), 'travelReport.distance': 12_500 })
  const signIn = async (carer: number) => {
    phone.handOverTo(carer)
    await phone.clock.pass(2000)
  }
  await signIn(8)
  expect(await phone.pouchManager.copies('workshifts/')).toEqual([])
  await signIn(7)
  const next = await openReport()
  expect(next.report.get('actualStartTime')).toBe(at(7, 10))
  expect(next.report.get('travelReport.distance')).toBe(12_500)
  expect(next.shift.isNotStarted()).toBe(true)
})

test('a shift whose report the device cannot save does not look reported', async () => {
  await planShift()
  const { shift, report } = await openReport()
  report.change({ 'travelReport.distance': 12_500 })
  phone.setFull(true)
  expect(await report.save()).toBe(false)
  expect(report.failure[0]).toBe('Save failed.')
  expect(shift.attributes).toMatchObject({ status: 'NOT_STARTED', actualStartTime: null })
  expect(report.get('travelReport.distance')).toBe(12_500)
})
