import { observable, runInAction } from 'mobx'
import { useLayoutEffect, useState } from 'react'
import { isSecondTap } from '../doubleTap'
import { layers } from '../theme/layers'

const openDialogs = observable<object>([], { deep: false })

export const hasOpenDialog = () => openDialogs.length > 0

const step = 10

/** A dialog's position among the open ones, as long as it is rendered. */
export function useDialogPlace() {
  const [dialog] = useState(() => ({}))
  useLayoutEffect(() => {
    haveChanged = true
    runInAction(() => openDialogs.push(dialog))
    return () => {
      haveChanged = true
      runInAction(() => void openDialogs.remove(dialog))
    }
  }, [dialog])
  const index = openDialogs.indexOf(dialog)
  const place = index < 0 ? openDialogs.length : index
  return { zIndex: layers.dialogs + step * place, isOnTop: place >= openDialogs.length - 1 }
}

/** Whether a dialog has opened or closed since the last tap. */
let haveChanged = false
let lastClick: MouseEvent | null = null

/**
 * Drops the second tap of a double tap if a dialog has opened or closed in between: the tap was meant for the button
 * that was there before.
 */
function dropSecondTap(event: MouseEvent) {
  if (!isSecondTap(event, lastClick)) haveChanged = false
  lastClick = event
  if (!haveChanged) return
  event.preventDefault()
  event.stopPropagation()
}
globalThis.addEventListener?.('click', dropSecondTap, true)
