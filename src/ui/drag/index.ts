export type { DragAreaOptions, DragItem, DropTarget } from './DragItem'
export { isDragging, useDragArea } from './useDragArea'
