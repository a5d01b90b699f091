import { useEffect, type RefObject } from 'react'
import { isDragging } from '../../../ui/drag'
import { readBoxName, type DayView } from './DayView'
import { placeBoxes } from './placeBoxes'

/** A visit under the pointer shows the travel to its neighbours, and highlights its boxes in the rows of its other carers. */
export function useBoxHover(area: RefObject<HTMLElement | null>, view: DayView) {
  useEffect(() => {
    const element = area.current
    if (!element) return
    let box: HTMLElement | null = null
    let marked: HTMLElement[] = []

    function turnTo(next: HTMLElement | null) {
      if (next === box) return
      box = next
      for (const other of marked) delete other.dataset.together
      marked = []
      const name = readBoxName(next?.dataset.box)
      const visit = next && view.findVisit(name)
      const isShown = visit && name.carerId !== null && visit.isClientVisit()
      if (isShown) {
        const [placed] = placeBoxes(view, [visit], name.carerId)
        view.set({ travel: { ...placed!, carerId: name.carerId, hasText: true } })
      } else if (view.travel) view.set({ travel: null })
      if (!visit || visit.actualNumberOfCarers() < 2) return
      marked = [...element!.querySelectorAll<HTMLElement>(`[data-visit="${CSS.escape(name.key)}"]`)]
      for (const other of marked) other.dataset.together = ''
    }

    const follow = (event: PointerEvent) => {
      if (event.pointerType !== 'mouse') return
      if (isDragging()) box = null
      else turnTo((event.target as Element).closest<HTMLElement>('[data-box]'))
    }
    const leave = () => !isDragging() && turnTo(null)
    element.addEventListener('pointerover', follow, { passive: true })
    element.addEventListener('pointerleave', leave, { passive: true })
    return () => {
      element.removeEventListener('pointerover', follow)
      element.removeEventListener('pointerleave', leave)
    }
  }, [area, view])
}
