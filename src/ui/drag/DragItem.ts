/**
 * The kinds of things that can be dragged. Each screen declares its own next to its code:
 *
 *     declare module '../../ui/drag/DragItem' { interface DragKinds { visit: Visit } }
 *
 * @public
 */
export interface DragKinds {}

export type DragItem = { [K in keyof DragKinds]: { kind: K; value: DragKinds[K] } }[keyof DragKinds]

export type Edge = 'top' | 'bottom' | 'left' | 'right'

/** False or an error means that nothing was done: the dragged box goes back. An error also shows in a toast. */
export type Outcome = Promise<unknown> | boolean | void

/** How far something was moved over the scrolling content, in pixels. */
export interface Distance {
  x: number
  y: number
}

export interface DragSource {
  item: DragItem
  /** The box on the page. */
  element: HTMLElement
  /** The distance in pixels from one place to the next. Without it the box follows the pointer. */
  step?: Partial<Distance>
  /** The box can't leave this element, such as the grid without its hours. */
  within?: Element
  /** The edge that the user pulls. Without it the whole box moves. */
  resize?: { edge: Edge; smallest: number; end: (distance: number) => Outcome }
}

interface DragPlace {
  /** The element under the pointer. */
  under: Element
  pointer: Distance
  moved: Distance
}

export interface DropTarget {
  /** Gets `data-drop="good"` or "bad" while the pointer is over it. */
  element: Element
  /** Without it the target refuses the item. */
  drop?: () => Outcome
}

export interface DragAreaOptions {
  /**
   * What a press on an element drags. From a "fixed" element nothing is dragged, but a press that moves isn't a click
   * on it either. Null leaves the press to the element.
   */
  pick?: (pressed: Element, pointer: Distance) => DragSource | 'fixed' | null
  /** Where the item would go; null where nothing can be dropped. */
  targetAt?: (item: DragItem, place: DragPlace) => DropTarget | null
  /** Called when a drag starts anywhere, to highlight the area's targets. Returns a function that ends this. */
  started?: (item: DragItem) => (() => void) | void
  /** The width of what stays in place at the edges while the rest scrolls, such as names or hours. */
  fixed?: Partial<Record<Edge, number>>
}
