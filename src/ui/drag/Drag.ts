import { saveErrorLines } from '../../common/errors'
import { trackFault } from '../../common/errorReports'
import { layers } from '../theme/layers'
import { showError } from '../toasts'
import { areas, findArea, getOrigin, getScrollingPart, type DragArea } from './areas'
import type { Distance, DragSource, DropTarget, Edge, Outcome } from './DragItem'
import { getScrollSpeed, toStep } from './steps'
import classes from './drag.module.css'

/**
 * A box that is being dragged. A copy of it moves over the page, so nothing else has to be redrawn, and the box itself
 * may leave the page when its row scrolls out of sight. The copy stays until the drop is done; if the drop is refused,
 * the copy slides back.
 */
export class Drag {
  #source: DragSource
  #area: DragArea
  #copy: HTMLElement
  /** Where the pointer and the box were at the start, relative to the area's content. */
  #grip: Distance
  #start: { left: number; top: number; width: number; height: number }
  #limits: { x: [number, number]; y: [number, number] }
  #pointer: Distance
  /** Where the pointer last was away from any edge; at first, where it was pressed. */
  #cameFrom: Distance
  #moved: Distance = { x: 0, y: 0 }
  #target: DropTarget | null = null
  #isHeld = true
  #frame = 0
  #lastFrame = 0
  #endMarks: (() => void)[]
  /** Turning the wheel changes what is under a resting pointer. */
  #scrolled = () => (this.#isHeld ? this.#move() : this.#draw())

  constructor(area: DragArea, source: DragSource, pointer: Distance, pointerId: number) {
    this.#area = area
    this.#source = source
    this.#pointer = pointer
    this.#cameFrom = { ...pointer }
    const { element, within, resize } = source
    const origin = getOrigin(area)
    const box = element.getBoundingClientRect()
    this.#grip = { x: pointer.x - origin.x, y: pointer.y - origin.y }
    this.#start = { left: box.left - origin.x, top: box.top - origin.y, width: box.width, height: box.height }
    this.#limits = getLimits(box, within?.getBoundingClientRect(), resize)

    this.#copy = element.cloneNode(true) as HTMLElement
    this.#copy.removeAttribute('id')
    this.#copy.inert = true
    this.#copy.classList.add(classes.copy!)
    this.#copy.style.zIndex = String(layers.dragged)
    // Inside the area the copy keeps its style. Being fixed, it can cover the page without making the area longer.
    area.element.append(this.#copy)
    // The copy captures the pointer, so its cursor shows everywhere. A rule for all elements would restyle the page.
    this.#copy.style.cursor = resize ? (isAcross(resize.edge) ? 'ew-resize' : 'ns-resize') : 'grabbing'
    this.#copy.setPointerCapture(pointerId)
    element.dataset.dragged = resize ? 'resize' : 'move'
    document.documentElement.dataset.dragging = ''
    area.drags.add(this)
    this.#endMarks = [...areas].flatMap(({ options }) => options.started?.(source.item) ?? [])
    document.addEventListener('scroll', this.#scrolled, { capture: true, passive: true })
    this.#frame = requestAnimationFrame(this.#scroll)
    this.#draw()
  }

  follow(pointer: Distance) {
    this.#pointer = pointer
    this.#move()
  }

  async drop() {
    // The area has left the page in the meantime.
    if (!this.#isHeld) return
    const { resize } = this.#source
    const distance = resize && isAcross(resize.edge) ? this.#moved.x : this.#moved.y
    const act = resize ? () => resize.end(distance) : this.#target?.drop
    this.#letGo()
    this.#copy.dataset.waiting = ''
    if (act && (await isDone(act))) this.remove()
    else await this.goBack()
  }

  async goBack() {
    this.#letGo()
    const { x, y } = this.#moved
    if (this.#copy.isConnected && !this.#source.resize && (x || y) && !prefersStillness()) {
      const back = [{ translate: '0 0' }, { translate: `${-x}px ${-y}px` }]
      await this.#copy.animate(back, { duration: 200, easing: 'ease-out' }).finished.catch(() => undefined)
    }
    this.remove()
  }

  remove() {
    this.#letGo()
    document.removeEventListener('scroll', this.#scrolled, { capture: true })
    this.#copy.remove()
    delete this.#source.element.dataset.dragged
    this.#area.drags.delete(this)
  }

  #letGo() {
    if (!this.#isHeld) return
    this.#isHeld = false
    cancelAnimationFrame(this.#frame)
    this.#aimAt(null)
    for (const end of this.#endMarks.splice(0)) end()
    delete document.documentElement.dataset.dragging
  }

  #move() {
    const origin = getOrigin(this.#area)
    const { step, resize } = this.#source
    const x = this.#pointer.x - origin.x - this.#grip.x
    const y = this.#pointer.y - origin.y - this.#grip.y
    this.#moved = {
      x: !resize || isAcross(resize.edge) ? toStep(x, step?.x, this.#limits.x) : 0,
      y: !resize || !isAcross(resize.edge) ? toStep(y, step?.y, this.#limits.y) : 0,
    }
    this.#draw()
    if (!resize) this.#findTarget()
  }

  #findTarget() {
    const under = document.elementFromPoint(this.#pointer.x, this.#pointer.y)
    const place = under && { under, pointer: this.#pointer, moved: this.#moved }
    this.#aimAt((place && findArea(under)?.options.targetAt?.(this.#source.item, place)) ?? null)
  }

  #aimAt(target: DropTarget | null) {
    const last = this.#target
    this.#target = target
    if (last?.element === target?.element && !last?.drop === !target?.drop) return
    last?.element.removeAttribute('data-drop')
    target?.element.setAttribute('data-drop', target.drop ? 'good' : 'bad')
  }

  #draw() {
    const origin = getOrigin(this.#area)
    const { x, y } = this.#moved
    const edge = this.#source.resize?.edge
    let { left, top, width, height } = this.#start
    if (!edge || edge === 'left') left += x
    if (!edge || edge === 'top') top += y
    if (edge) {
      width += edge === 'left' ? -x : x
      height += edge === 'top' ? -y : y
    }
    left += origin.x
    top += origin.y
    const { style } = this.#copy
    Object.assign(style, { left: `${left}px`, top: `${top}px`, width: `${width}px`, height: `${height}px` })
    if (!this.#source.within) return
    // Cut off what would cover the names and hours that stay in place.
    const part = getScrollingPart(this.#area)
    const cut = [part.top - top, left + width - part.right, top + height - part.bottom, part.left - left]
    style.clipPath = `inset(${cut.map((size) => `${Math.max(size, 0)}px`).join(' ')})`
  }

  #scroll = (time: number) => {
    const passed = this.#lastFrame ? (time - this.#lastFrame) / 1000 : 0
    this.#lastFrame = time
    this.#frame = requestAnimationFrame(this.#scroll)
    const { x, y } = this.#pointer
    const area = this.#findScrolling()
    if (!area) return
    const part = getScrollingPart(area)
    const { element } = area
    const { scrollLeft, scrollTop } = element
    const speed = { x: getScrollSpeed(x, part.left, part.right), y: getScrollSpeed(y, part.top, part.bottom) }
    if (!speed.x) this.#cameFrom.x = x
    if (!speed.y) this.#cameFrom.y = y
    // A drag that starts near an edge scrolls only once the pointer moves towards that edge.
    const towards = (wanted: number, way: number) => (wanted * way > 0 ? wanted * passed : 0)
    const across = towards(speed.x, x - this.#cameFrom.x)
    const down = towards(speed.y, y - this.#cameFrom.y)
    if (!across && !down) return
    element.scrollBy({ left: across, top: down, behavior: 'instant' })
    if (element.scrollLeft !== scrollLeft || element.scrollTop !== scrollTop) this.#move()
  }

  /** The area under the pointer scrolls, or the box's own area when the pointer is past its edge. */
  #findScrolling() {
    if (this.#source.within) return this.#area
    const under = document.elementFromPoint(this.#pointer.x, this.#pointer.y)
    return findArea(under) ?? (this.#area.options.targetAt ? this.#area : undefined)
  }
}

function getLimits(box: DOMRect, within: DOMRect | undefined, resize: DragSource['resize']) {
  const limits: { x: [number, number]; y: [number, number] } = {
    x: within ? [within.left - box.left, within.right - box.right] : [-Infinity, Infinity],
    y: within ? [within.top - box.top, within.bottom - box.bottom] : [-Infinity, Infinity],
  }
  if (!resize) return limits
  const { edge, smallest } = resize
  if (edge === 'left') limits.x[1] = box.width - smallest
  if (edge === 'right') limits.x[0] = smallest - box.width
  if (edge === 'top') limits.y[1] = box.height - smallest
  if (edge === 'bottom') limits.y[0] = smallest - box.height
  return limits
}

const isAcross = (edge: Edge) => edge === 'left' || edge === 'right'

async function isDone(act: () => Outcome) {
  try {
    return (await act()) !== false
  } catch (error) {
    trackFault(error)
    for (const line of saveErrorLines(error)) showError(line)
    return false
  }
}

const prefersStillness = () => matchMedia('(prefers-reduced-motion: reduce)').matches
