import { useEffect, useState, type RefObject } from 'react'
import { startTimer, stopTimer } from '../../../common/clock'
import { isDragging } from '../../../ui/drag'
import { VisitInfoPopover, type VisitInfoPopoverProps } from './VisitInfoPopover'

interface VisitHoverProps {
  /** The area with the boxes, which have a `data-box`. */
  area: RefObject<HTMLElement | null>
  /** What to show for a box; null for nothing. */
  getSummary: (box: HTMLElement) => Omit<VisitInfoPopoverProps, 'context' | 'posX'> | null
}

const restTime = 1000
const goodbyeTime = 100
/**
 * The keys that move the focus. Escape isn't one of them: it only returns the focus from an editor to where the mouse had put it.
 */
const movingKeys = /^(Tab|Arrow|Home|End)/

/**
 * Shows the summary of the visit whose box has the pointer or the keyboard's focus on it. A whole calendar or board has only one,
 * so nothing else is redrawn when they move on.
 */
export function VisitHover({ area, getSummary }: VisitHoverProps) {
  const [shown, setShown] = useState<{ context: HTMLElement; posX?: number } | null>(null)

  useEffect(() => {
    const element = area.current
    if (!element) return
    let box: HTMLElement | null = null
    let posX: number | undefined
    let timer: unknown
    const listening = new AbortController()
    const on = <N extends keyof HTMLElementEventMap>(name: N, act: (event: HTMLElementEventMap[N]) => void) =>
      element.addEventListener(name, act, { signal: listening.signal, capture: true, passive: true })

    function turnTo(next: HTMLElement | null) {
      if (next === box) return
      box = next
      stopTimer(timer)
      if (!next) {
        timer = startTimer(() => setShown(null), goodbyeTime)
        return
      }
      setShown(null)
      timer = startTimer(() => !isDragging() && setShown({ context: next, posX }), restTime)
    }

    function hide() {
      stopTimer(timer)
      setShown(null)
    }

    on('pointermove', (event) => {
      if (event.pointerType !== 'mouse') return
      posX = event.clientX
      turnTo((event.target as Element).closest<HTMLElement>('[data-box]'))
    })
    on('pointerleave', (event) => event.target === element && turnTo(null))
    on('pointerdown', hide)
    on('scroll', () => {
      hide()
      // So that the summary also shows for a box that was scrolled under the pointer.
      box = null
    })
    on('keydown', hide)
    function followKeys(target: Element) {
      if (listening.signal.aborted) return
      posX = undefined
      // A board keeps the focus itself, and names the box that the arrow keys have reached.
      const reached = target.getAttribute('aria-activedescendant')
      const place = reached ? document.getElementById(reached) : target
      turnTo(place?.closest<HTMLElement>('[data-box]') ?? null)
    }
    // Waits until the page has been scrolled to the box.
    on('keyup', ({ key, target }) => {
      if (movingKeys.test(key)) requestAnimationFrame(() => followKeys(target as Element))
    })
    on('focusout', () => turnTo(null))
    return () => {
      listening.abort()
      stopTimer(timer)
    }
  }, [area])

  const summary = shown?.context.isConnected ? getSummary(shown.context) : null
  return shown && summary && <VisitInfoPopover {...shown} {...summary} />
}
