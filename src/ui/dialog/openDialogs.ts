import { observable, runInAction } from 'mobx'
import { useLayoutEffect, useState } from 'react'

const openDialogs = observable<object>([], { deep: false })

/** The dialogs lie above every part of the page, each above the one from which it was opened. */
const lowest = 30_000
const step = 10

/** The place of a dialog among the open ones, from when it is drawn to when it goes. */
export function useDialogPlace() {
  const [dialog] = useState(() => ({}))
  useLayoutEffect(() => {
    runInAction(() => openDialogs.push(dialog))
    return () => runInAction(() => void openDialogs.remove(dialog))
  }, [dialog])
  const index = openDialogs.indexOf(dialog)
  const place = index < 0 ? openDialogs.length : index
  return { zIndex: lowest + step * place, isOnTop: place >= openDialogs.length - 1 }
}
