import { compareShallow, computed, makeObservable } from 'mobx'
import { getWorkshiftCombinedTimes } from '../../common/workingSpans'
import { vl } from '../../common/vl'
import type { Interruption } from '../../model/interruption/Interruption'
import type { Visit } from '../../model/visit/Visit'
import type { VisitsByCarer } from '../../model/visit/VisitsByCarer'
import type { WorkSlot } from '../../model/work/WorkSlot'
import { getFaceTime } from './faceTime'
import { findOverlapping } from './overlaps'

const stable = computed({ equals: compareShallow })

/** What a row needs from its board. */
interface BoardOfLane {
  startDate: Date
  visitsByCarer: VisitsByCarer
  workSlotsByCarer: ReadonlyMap<number, WorkSlot[]>
  absencesByCarer: ReadonlyMap<number, Interruption[]>
  withChanges(visits: readonly Visit[], isHere: (copy: Visit) => boolean): readonly Visit[]
  release(visit: Visit): Promise<boolean>
}

/** One carer's row on a board. Lists that a change doesn't touch stay the same objects, so only the affected rows are redrawn. */
export class Lane {
  constructor(
    readonly board: BoardOfLane,
    readonly carerId: number,
  ) {
    makeObservable(this, {
      carer: computed,
      visits: stable,
      workSlots: stable,
      absences: stable,
      workingSpans: computed,
      overlapping: computed,
    })
  }

  get carer() {
    return vl.nurseCollection?.get(this.carerId)
  }

  /**
   * The carer's visits by time, as they are drawn: a visit with a change that is being saved or has failed is replaced by its
   * copy.
   */
  get visits(): readonly Visit[] {
    const { board, carerId } = this
    return board
      .withChanges(board.visitsByCarer.of(carerId), (copy) => copy.allocatedToUser(carerId))
      .map((visit) => ({ visit, start: visit.getStartTime() ?? 0 }))
      .sort((a, b) => a.start - b.start)
      .map(({ visit }) => visit)
  }

  get workSlots(): readonly WorkSlot[] {
    return this.board.workSlotsByCarer.get(this.carerId) ?? []
  }

  get absences(): readonly Interruption[] {
    return this.board.absencesByCarer.get(this.carerId) ?? []
  }

  get workingSpans() {
    return getWorkshiftCombinedTimes(this.workSlots as never)
  }

  /** Whether the carer works for the whole of that time. A carer who is ill keeps the working time, but counts as away. */
  isWorkingBetween(start: number, end: number) {
    const isAway = this.absences.some(
      (absence) => absence.getStartTime()! < end && (absence.getEndTime() ?? Infinity) > start,
    )
    return !isAway && this.workingSpans.some((span) => span.start <= start && span.end >= end)
  }

  /** The visits that are drawn over another one. */
  get overlapping() {
    return findOverlapping(this.visits)
  }

  /** How full the day is, in per cent of the working time. */
  getFaceTime(showReportedTimes = false) {
    const { visits, workingSpans, carerId } = this
    return getFaceTime({ visits, workingSpans, carerId, dayStart: this.board.startDate, showReportedTimes })
  }
}
