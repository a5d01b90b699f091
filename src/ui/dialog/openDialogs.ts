import { observable, runInAction } from 'mobx'
import { useLayoutEffect, useState } from 'react'
import { layers } from '../theme/layers'

const openDialogs = observable<object>([], { deep: false })

export const hasOpenDialog = () => openDialogs.length > 0

const step = 10

/** The place of a dialog among the open ones, from when it is drawn to when it goes. */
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

/** The second tap of a double tap belongs to the button that the first one met, not to what has come under the finger. */
function keepDoubleTap(event: MouseEvent) {
  if (event.detail < 2) haveChanged = false
  if (!haveChanged) return
  event.preventDefault()
  event.stopPropagation()
}
globalThis.addEventListener?.('click', keepDoubleTap, true)
