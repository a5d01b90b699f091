import type { RefObject } from 'react'
import { now } from '../../../common/clock'
import { getDateStart } from '../../../common/dates'
import type { Visit } from '../../../model/visit/Visit'
import type { DragAreaOptions, DragItem, DropTarget } from '../../../ui/drag'
import { getBoxRights, type CalendarKind } from './boxRights'
import { getDayIndex, moveSpan, resizeSpan, stepMinutes, type ShownDays } from './calendarTime'
import { getDrawnSpan } from './placeVisits'
import type { WeekVisits } from './WeekVisits'

declare module '../../../ui/drag/DragItem' {
  interface DragKinds {
    calendarVisit: Visit
    /** Ids from the lists beside a client's calendar. */
    service: number
    carer: number
  }
}

interface CalendarDrags {
  week: WeekVisits
  days: ShownDays
  kind: CalendarKind
  hourHeight: number
  /** The visit of a box, by its `data-box`. */
  findVisit: (key: string | undefined) => Visit | undefined
  /** The columns of all days. */
  grid: RefObject<HTMLElement | null>
}

/** What can be dragged in a week calendar, and what can be dropped on it. */
export function getCalendarDrags({ week, days, kind, hourHeight, findVisit, grid }: CalendarDrags) {
  const pixels = hourHeight / 60
  const getDayWidth = () => grid.current!.getBoundingClientRect().width / days.size

  /** What a drop on a visit's box does; undefined when the box doesn't accept it. */
  function getDrop(item: DragItem, visit: Visit | undefined): DropTarget['drop'] {
    if (!visit || week.saving.has(visit) || (item.kind !== 'carer' && item.kind !== 'service'))
      return undefined
    if (!getBoxRights(visit, kind).takes.includes(item.kind)) return undefined
    if (item.kind === 'carer') return () => week.allocate(visit, Number(item.value))
    return visit.hasService(item.value) ? undefined : () => week.addService(visit, Number(item.value))
  }

  const options: DragAreaOptions = {
    pick(pressed, pointer) {
      const element = pressed.closest<HTMLElement>('[data-box]')
      if (!element) return null
      const visit = findVisit(element.dataset.box)
      if (!visit || week.saving.has(visit) || !getBoxRights(visit, kind).moves) return 'fixed'
      const span = getDrawnSpan(visit)!
      const step = { x: getDayWidth(), y: stepMinutes * pixels }
      // A window is never shorter than its visit.
      const shortest = visit.isAllocated()
        ? step.y
        : Math.max(Math.floor(visit.getDuration() / stepMinutes), 1) * step.y
      const resize = {
        edge: 'bottom' as const,
        smallest: shortest,
        end: (distance: number) => distance !== 0 && week.setSpan(visit, resizeSpan(span, distance / pixels)),
      }
      // The line around the box is outside of its `data-edge`.
      const isAtEdge =
        pressed.closest('[data-edge]') || pointer.y > element.getBoundingClientRect().bottom - 3
      return {
        element,
        item: { kind: 'calendarVisit', value: visit },
        step,
        within: grid.current!,
        resize: isAtEdge ? resize : undefined,
      }
    },

    targetAt(item, { under, moved }) {
      if (item.kind !== 'calendarVisit') {
        const element = under.closest<HTMLElement>('[data-box]')
        return element && { element, drop: getDrop(item, findVisit(element.dataset.box)) }
      }
      if (!moved.x && !moved.y) return null
      const span = getDrawnSpan(item.value)!
      const moves = moveSpan(span, Math.round(moved.x / getDayWidth()), moved.y / pixels)
      const element = grid.current!.children[getDayIndex(days.first, moves.start)]
      if (!element) return null
      const isPast = getDateStart(moves.start) < getDateStart(now())
      return { element, drop: isPast ? undefined : () => week.setSpan(item.value, moves) }
    },

    started(item) {
      if (item.kind === 'calendarVisit' || !grid.current) return undefined
      const boxes = [...grid.current.querySelectorAll<HTMLElement>('[data-box]')]
      const taking = boxes.filter((box) => getDrop(item, findVisit(box.dataset.box)))
      for (const box of taking) box.dataset.accepts = ''
      return () => {
        for (const box of taking) delete box.dataset.accepts
      }
    },
  }
  return options
}
