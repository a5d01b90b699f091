import { makeObservable, observableRef, runInAction } from 'mobx'
import type { Match } from '../../../model/client/carerMatch'
import type { Visit } from '../../../model/visit/Visit'
import { getVisitKey } from '../../../model/visit/VisitsByCarer'
import type { DayBoard } from '../DayBoard'
import { getHourWidth } from '../timeAxis'

/** One box of a visit, in the row of one of its carers or among the unfilled visits (null). */
export interface BoxName {
  carerId: number | null
  key: string
}

export const nameBox = ({ carerId, key }: BoxName) => `${carerId ?? ''}/${key}`

export function readBoxName(name = ''): BoxName {
  const end = name.indexOf('/')
  return { carerId: end > 0 ? Number(name.slice(0, end)) : null, key: name.slice(end + 1) }
}

/** A visit that is being dragged, with what is worked out once when the drag begins. */
export interface Dragged {
  visit: Visit
  from: number | null
  matches: ReadonlyMap<number, Match>
}

/** A place on the time axis, in hours, to and from which travel is shown. */
export interface TravelPoint {
  visit: Visit
  start: number
  length: number
  /** Shown only in this carer's row; null for all rows. */
  carerId: number | null
  hasText: boolean
}

/** How the user looks at the day's board. The data is in the board itself. */
export class DayView {
  /** Pixels per hour. */
  hourWidth = getHourWidth(1)
  showsReportedTimes = false
  /** Whether the rows show how far the carers travel, instead of how full their days are. */
  showsDistances = false
  dragged: Dragged | null = null
  travel: TravelPoint | null = null
  /** The box that the arrow keys have reached. */
  active: BoxName | null = null
  /** The ids of the carers whose menu, and whose work shift, is open. */
  menuOf: number | null = null
  shiftOf: number | null = null

  constructor(
    readonly board: DayBoard,
    /** Read-only: no menus, no editors. */
    readonly isPreview = false,
  ) {
    makeObservable(this, {
      hourWidth: observableRef,
      showsReportedTimes: observableRef,
      showsDistances: observableRef,
      dragged: observableRef,
      travel: observableRef,
      active: observableRef,
      menuOf: observableRef,
      shiftOf: observableRef,
    })
  }

  get isReadOnly() {
    return this.isPreview || this.board.isReadOnly
  }

  set(change: Partial<Omit<DayView, 'board' | 'isPreview' | 'isReadOnly'>>) {
    runInAction(() => Object.assign(this, change))
  }

  /** The visit of a box, as it is drawn. */
  findVisit({ carerId, key }: BoxName): Visit | undefined {
    const { board } = this
    const visits = carerId === null ? board.unallocated : board.laneOf(carerId).visits
    return visits.find((visit) => getVisitKey(visit) === key)
  }

  /** Once a visit is under way, only its free places can be filled. */
  canMove(visit: Visit, from: number | null) {
    const isOver = visit.isCancelled() || visit.get('status') === 'OK'
    const isFreePlace = from === null && visit.isAllocated() && !isOver
    return (
      !this.isReadOnly &&
      visit.isClientVisit() &&
      (visit.isNotStartedByAnyone() || isFreePlace) &&
      this.board.stateOf(visit) !== 'saving'
    )
  }
}
