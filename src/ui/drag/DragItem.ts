/**
 * What can be dragged, by its kind. Screens declare theirs beside the code:
 *
 *     declare module '../../ui/drag/DragItem' { interface DragKinds { visit: Visit } }
 *
 * @public
 */
export interface DragKinds {}

export type DragItem = { [K in keyof DragKinds]: { kind: K; value: DragKinds[K] } }[keyof DragKinds]

export type Edge = 'top' | 'bottom' | 'left' | 'right'

/** False, or a failure, says that it wasn't done: what was dragged goes back. A failure is told in a toast. */
export type Outcome = Promise<unknown> | boolean | void

/** How far something was moved on what scrolls, in pixels. */
export interface Distance {
  x: number
  y: number
}

export interface DragSource {
  item: DragItem
  /** The box on the page. */
  element: HTMLElement
  /** Pixels from one place to the next; without them it follows the pointer. */
  step?: Partial<Distance>
  /** Where it has to stay, such as the grid without its hours. */
  within?: Element
  /** The edge that is pulled; without one the whole box moves. */
  resize?: { edge: Edge; smallest: number; end: (distance: number) => Outcome }
}

interface DragPlace {
  /** What lies under the pointer. */
  under: Element
  pointer: Distance
  moved: Distance
}

export interface DropTarget {
  /** It has `data-drop="good"` or "bad" while the pointer is over it. */
  element: Element
  /** Without it the target refuses. */
  drop?: () => Outcome
}

export interface DragAreaOptions {
  /** What a press on an element drags; null when it stays where it is. */
  pick?: (pressed: Element) => DragSource | null
  /** Where the item would go; null where there is no place for anything. */
  targetAt?: (item: DragItem, place: DragPlace) => DropTarget | null
  /** Told when something on the page begins to be dragged, so that the area can show what takes it; answers what ends that. */
  started?: (item: DragItem) => (() => void) | void
  /** The width of what stays in place at the edges while the rest scrolls: names, hours. */
  fixed?: Partial<Record<Edge, number>>
}
