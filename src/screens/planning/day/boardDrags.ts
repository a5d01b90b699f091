import type { RefObject } from 'react'
import { delay, startTimer, stopTimer } from '../../../common/clock'
import { TIME_SECOND } from '../../../common/constants'
import { vl } from '../../../common/vl'
import type { Visit } from '../../../model/visit/Visit'
import { getVisitKey } from '../../../model/visit/VisitsByCarer'
import type { DragAreaOptions } from '../../../ui/drag'
import { getAxisTimeString, getBox, getDraggedMinutes, getTimeOnAxis, hoursOfAxis } from '../timeAxis'
import { readBoxName, type DayView } from './DayView'

interface Taken {
  visit: Visit
  /** The carer whose row the visit is taken from; null for the unfilled visits. */
  from: number | null
}

declare module '../../../ui/drag/DragItem' {
  interface DragKinds {
    boardVisit: Taken
  }
}

interface BoardDrags {
  view: DayView
  /** The whole board, which scrolls. */
  area: RefObject<HTMLElement | null>
  /** The label in the head with the time at which the dragged visit would begin. */
  timeLabel: RefObject<HTMLElement | null>
  /** The unfilled visits, which stay at the lower edge. */
  unfilled: RefObject<HTMLElement | null>
  fixed: { left: number; top: number }
}

const travelInterval = TIME_SECOND / 2
/** How long a dropped box waits for a refusal, which would make it slide back. */
const patience = TIME_SECOND

/** What can be dragged on a day's board, and where it can be dropped. */
export function getBoardDrags({ view, area, timeLabel, unfilled, fixed }: BoardDrags) {
  const { board } = view
  const getResolution = () => vl.settings().get('draggingResolutionMin') || 5

  /** Where a box was, in hours, and the minute at which it begins after being moved by so many pixels. */
  function getPlace({ visit, from }: Taken, movedBy: number) {
    const { start, length } = getBox(visit, { dayStart: board.startDate, carerId: from })
    const { hourWidth } = view
    const minutes = getDraggedMinutes({ start, movedBy, hourWidth, resolution: getResolution() })
    return { start, length, minutes }
  }

  let travelTimer: unknown = null
  let latest = { start: 0, length: 0 }

  /**
   * Moves what follows a drag, without redrawing a row: the time in the head, and the visit's boxes in the rows of its other
   * carers.
   */
  function follow(item: Taken, movedBy: number) {
    const { start, minutes, length } = getPlace(item, movedBy)
    latest = { start: minutes / 60, length }
    const label = timeLabel.current
    if (label) {
      label.textContent = getAxisTimeString(minutes)
      const left = (Math.max(minutes, 0) / 60) * view.hourWidth
      label.style.translate = `min(${left}px, ${hoursOfAxis} * var(--hour) - 100%) 0`
    }
    // If these boxes or the label were drawn past the end of the day, the board would scroll there on and on.
    const shift = (minutes / 60 - start) * view.hourWidth
    for (const box of boxesOf(item.visit)) box.style.translate = `${shift}px 0`
    travelTimer ??= startTimer(() => {
      travelTimer = null
      view.set({ travel: { visit: item.visit, ...latest, carerId: null, hasText: false } })
    }, travelInterval)
  }

  /** The visit's other boxes, which stay in their rows while one is dragged. */
  const boxesOf = (visit: Visit) =>
    visit.actualNumberOfCarers() < 2
      ? []
      : [
          ...area.current!.querySelectorAll<HTMLElement>(
            `[data-lane] > [data-visit="${CSS.escape(getVisitKey(visit))}"]:not([data-dragged])`,
          ),
        ]

  /**
   * The visit is drawn in its new place at once. The dragged copy stays hidden until a refusal, which would make it slide back,
   * is no longer likely.
   */
  async function settle(change: Promise<boolean>) {
    const isTaken = await Promise.race([change, delay(patience).then(() => true)])
    if (!isTaken) area.current?.querySelector('[data-waiting]')?.removeAttribute('data-waiting')
    return isTaken
  }

  const options: DragAreaOptions = {
    fixed: {
      ...fixed,
      get bottom() {
        return unfilled.current?.offsetHeight ?? 0
      },
    },

    pick(pressed) {
      const element = pressed.closest<HTMLElement>('[data-box]')
      if (!element) return null
      const name = readBoxName(element.dataset.box)
      const visit = view.findVisit(name)
      if (!visit || !view.canMove(visit, name.carerId)) return 'fixed'
      return {
        element,
        item: { kind: 'boardVisit', value: { visit, from: name.carerId } },
        step: { x: (view.hourWidth / 60) * getResolution() },
      }
    },

    started({ kind, value: taken }) {
      if (kind !== 'boardVisit') return undefined
      const { visit } = taken
      view.set({ dragged: { ...taken, matches: board.getMatches(visit) }, travel: null, menuOf: null })
      follow(taken, 0)
      const others = boxesOf(visit)
      return () => {
        stopTimer(travelTimer)
        travelTimer = null
        for (const box of others) box.style.translate = ''
        view.set({ dragged: null, travel: null })
      }
    },

    targetAt({ kind, value: taken }, { under, moved }) {
      if (kind !== 'boardVisit') return null
      const { visit, from } = taken
      follow(taken, moved.x)
      if (unfilled.current?.contains(under)) {
        if (from === null) return null
        return { element: unfilled.current, drop: () => settle(board.release(visit)) }
      }
      const element = under.closest<HTMLElement>('[data-lane]')
      if (!element) return null
      const drop = () => {
        // Without a sideways move only the carer changes, even if the visit begins the evening before.
        const start = moved.x ? getTimeOnAxis(board.startDate, getPlace(taken, moved.x).minutes) : undefined
        return settle(board.allocate(visit, Number(element.dataset.lane), start, from))
      }
      return { element, drop }
    },
  }
  return options
}
