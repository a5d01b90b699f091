import { autorun } from 'mobx'
import { it, vi } from 'vitest'
import { now } from '../../common/clock'
import { openOffice } from '../../model/office.fixture'
import { Visit } from '../../model/visit/Visit'
import { DayBoard } from './DayBoard'
vi.mock('../../ui/drag', () => ({ isDragging: () => false }))
it('bench', async () => {
  const office = await openOffice('manager', { demoCarers: 300 })
  const log = (...x: unknown[]) => process.stderr.write(x.join(' ') + '\n')
  const time = (what: string, run: () => void) => {
    const c = process.cpuUsage()
    const t = performance.now()
    run()
    const u = process.cpuUsage(c)
    log(what, 'wall', (performance.now() - t).toFixed(1), 'cpu', ((u.user + u.system) / 1000).toFixed(1))
  }
  const board = new DayBoard(new Date(now()))
  await board.reload()
  const records = board.data!.get('visits')
  log(records.length, board.lanes.length)
  for (let i = 0; i < 4; i++) time('make visits', () => records.map((r) => new Visit(r)))
  for (let i = 0; i < 4; i++) time('defaults', () => records.map(() => new Visit()))
  for (let i = 0; i < 3; i++) {
    const b = new DayBoard(new Date(now()))
    time('take', () => b.visits.take(records))
  }
  const stop = autorun(() => {
    for (const lane of board.lanes.slice(0, 40)) {
      void lane.visits
      void lane.overlapping
      void lane.workSlots
    }
    void board.unallocatedRows
  })
  let n = 0
  const stops = board.lanes.slice(0, 40).map((lane) =>
    autorun(() => {
      n++
      lane.visits.forEach((v) => {
        v.getPlannedStartTime()
        v.getStatus(lane.carerId)
      })
    }),
  )
  for (const [i, lane] of board.lanes.slice(2, 12).entries()) {
    const visit = lane.visits.find((v) => v.isNotStartedByAnyone() && v.isTaskTypeVisit())
    if (!visit) continue
    n = 0
    let p!: Promise<unknown>
    time('drop', () => {
      p = board.allocate(visit, board.lanes[i + 14]!.carerId, null, lane.carerId)
    })
    log('lanes redrawn', n)
    await p
    log('after', n)
  }
  for (const count of [1, 1, 1, 1, 30, 30]) {
    const some = board.visits.models
      .filter((v) => v.id && v.isAllocated())
      .slice(200, 200 + count)
      .map((v) => ({
        ...v.toJSON(),
        nurse_id: board.lanes[Math.floor(Math.random() * 200)]!.carerId,
        revisionTimestamp: now() + 1000,
      }))
    time('take ' + count, () => board.take(some))
  }
  const { cpuUsage } = process
  void cpuUsage
  void office
  stop()
  stops.forEach((s) => s())
}, 100000)
