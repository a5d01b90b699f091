import { expect, it } from 'vitest'
import type { VisitReport } from '../../../model/report/VisitReport'
import { getTravelFile } from './TravelTotals'

it('the file of totals has the order and filters of the screen', () => {
  const travel = [7, 5].map((nurseId) => ({ nurseId, distance: 1200, travelTime: 0 }))
  const report: VisitReport = { visits: [], travel, leftOut: { notDone: 0, running: 0, unallocated: 0 } }
  const rows = getTravelFile(report, [['Status', 'Cancelled']])
  expect(rows.slice(1, 3).map(([name]) => name)).toEqual(['5', '7'])
  expect(rows.at(-1)).toEqual(['Status', 'Cancelled'])
})
