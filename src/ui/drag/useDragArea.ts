import { useCallback, useEffect, useRef } from 'react'
import { startTimer, stopTimer } from '../../common/clock'
import { areas, type DragArea } from './areas'
import { Drag } from './Drag'
import type { Distance, DragAreaOptions } from './DragItem'

/**
 * How far the pointer moves before a press becomes a drag, in pixels. A finger has to rest first, for this many
 * milliseconds, because moving it scrolls.
 */
const slack = 4
const fingerSlack = 10
const fingerRest = 400

/**
 * Lets the user drag things in an element, or drop them there: `<div ref={useDragArea({ pick, targetAt })}>`. Use the
 * element that scrolls; its boxes may come and go.
 */
export function useDragArea(options: DragAreaOptions) {
  const latest = useRef(options)
  useEffect(() => {
    latest.current = options
  })
  return useCallback((element: HTMLElement | null) => {
    if (!element) return undefined
    const area: DragArea = {
      element,
      get options() {
        return latest.current
      },
      drags: new Set(),
    }
    const press = (event: PointerEvent) => beginDrag(area, event)
    areas.add(area)
    element.addEventListener('pointerdown', press)
    // Without a listener that was there before the touch, Safari on iPads scrolls in spite of `holdPage`.
    if (latest.current.pick) element.addEventListener('touchmove', () => undefined, { passive: false })
    return () => {
      element.removeEventListener('pointerdown', press)
      areas.delete(area)
      for (const drag of area.drags) drag.remove()
    }
  }, [])
}

/** Whether something on the page is being dragged. */
export const isDragging = () => document.documentElement.dataset.dragging !== undefined

const pointOf = ({ clientX, clientY }: PointerEvent): Distance => ({ x: clientX, y: clientY })

function beginDrag(area: DragArea, press: PointerEvent) {
  if (press.button !== 0 || !press.isPrimary || isDragging()) return
  const from = pointOf(press)
  const source = area.options.pick?.(press.target as Element, from)
  const isFinger = press.pointerType === 'touch'
  // A finger that moves there scrolls.
  if (!source || (source === 'fixed' && isFinger)) return
  let drag: Drag | null = null
  let isGivenUp = false
  const rest = isFinger ? startTimer(start, fingerRest) : null
  const ending = new AbortController()
  const on = <N extends keyof WindowEventMap>(name: N, act: (event: WindowEventMap[N]) => void) =>
    window.addEventListener(name, act, { signal: ending.signal, capture: true, passive: false })

  function start() {
    if (source === 'fixed') isGivenUp = true
    else if (source!.element.isConnected) drag = new Drag(area, source!, from, press.pointerId)
    else end()
  }

  function end() {
    stopTimer(rest)
    ending.abort()
  }

  function giveUp() {
    end()
    void drag?.goBack()
  }

  on('pointermove', (event) => {
    if (event.pointerId !== press.pointerId) return
    // The button was released where the page couldn't notice.
    if (!isFinger && !event.buttons) return giveUp()
    const point = pointOf(event)
    if (isGivenUp) return
    const isFar = Math.hypot(point.x - from.x, point.y - from.y) > (isFinger ? fingerSlack : slack)
    if (!drag && isFar && isFinger) return end()
    if (!drag && isFar) start()
    drag?.follow(point)
  })
  on('pointerup', (event) => {
    if (event.pointerId !== press.pointerId) return
    end()
    if (drag || isGivenUp) ignoreClick()
    if (!isGivenUp) void drag?.drop()
  })
  on('pointercancel', (event) => event.pointerId === press.pointerId && giveUp())
  // A moving finger would scroll. Its events go to the pressed element only, even after that has left the page, as
  // happens when the board scrolls.
  const holdPage = (event: Event) => drag && event.preventDefault()
  press.target!.addEventListener('touchmove', holdPage, { signal: ending.signal, passive: false })
  on('contextmenu', (event) => isFinger && event.preventDefault())
  on('dragstart', (event) => event.preventDefault())
  on('selectstart', (event) => event.preventDefault())
  on('keydown', (event) => {
    if (event.key !== 'Escape' || !drag) return
    event.stopPropagation()
    // The button is still down: releasing it must not count as a click.
    isGivenUp = true
    void drag.goBack()
  })
}

/**
 * Releasing the button after a drag must not count as a click. Some browsers send the click late, others send none, so
 * clicks count again from the next press.
 */
function ignoreClick() {
  const ending = new AbortController()
  const options = { capture: true, signal: ending.signal }
  window.addEventListener('click', (event) => event.stopPropagation(), options)
  for (const press of ['pointerdown', 'keydown'])
    window.addEventListener(press, () => ending.abort(), options)
}
