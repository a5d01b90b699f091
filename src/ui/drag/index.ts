export type { DragAreaOptions, DragItem, DragPlace, DragSource, DropTarget, Edge, Outcome } from './DragItem'
export { isDragging, useDragArea } from './useDragArea'
