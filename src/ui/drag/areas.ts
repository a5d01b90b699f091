import type { DragAreaOptions } from './DragItem'

export interface DragArea {
  element: HTMLElement
  readonly options: DragAreaOptions
  /** What is being dragged in the area. It is removed if the area leaves the page. */
  drags: Set<{ remove(): void }>
}

export const areas = new Set<DragArea>()

export const findArea = (under: Element | null) =>
  under ? [...areas].find(({ element }) => element.contains(under)) : undefined

/** The part of the area that scrolls, without the names or hours that stay in place. */
export function getScrollingPart({ element, options: { fixed = {} } }: DragArea) {
  const { left, top } = element.getBoundingClientRect()
  return {
    left: left + (fixed.left ?? 0),
    top: top + (fixed.top ?? 0),
    right: left + element.clientWidth - (fixed.right ?? 0),
    bottom: top + element.clientHeight - (fixed.bottom ?? 0),
  }
}

/** Where the area's content begins, in window coordinates. */
export function getOrigin({ element }: DragArea) {
  const { left, top } = element.getBoundingClientRect()
  return { x: left - element.scrollLeft, y: top - element.scrollTop }
}
