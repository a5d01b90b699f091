import { runInAction } from 'mobx'
import { t } from './texts'
import { vl, type Editable } from './vl'

const warn = (event: BeforeUnloadEvent) => {
  event.preventDefault()
  // Browsers show words of their own; older web views show these.
  event.returnValue = vl.dirtyMessage ?? t('form.you have unsaved changes to this page')
}

/** What has unsaved changes, the newest last: a page, and the dialogs above it. */
const unsaved: { record: Editable; message: string | null }[] = []

function showLast() {
  const last = unsaved.at(-1)
  runInAction(() => {
    vl.dirty = last?.record ?? null
    vl.dirtyMessage = last?.message ?? null
  })
  if (last) globalThis.addEventListener?.('beforeunload', warn)
  else dirtyState.stopWarning()
}

/** What is unsaved, and the page-leave warning that goes with it. */
export const dirtyState = {
  /** Of the records themselves only the one that the screen names can become dirty; a form holds its own. */
  markDirty(record: Editable, userMsg?: string) {
    if (record === vl.canBeDirtied) dirtyState.hold(record, userMsg)
    return true
  },

  hold(record: Editable, message: string | null = null) {
    const known = unsaved.find((one) => one.record === record)
    if (known) known.message = message
    else unsaved.push({ record, message })
    showLast()
  },

  /** What lies below it, such as the page below a dialog, is guarded again. */
  markClean(record: Editable) {
    const place = unsaved.findIndex((one) => one.record === record)
    if (place < 0) return
    unsaved.splice(place, 1)
    showLast()
  },

  /** The screen with its changes is left. */
  drop() {
    unsaved.length = 0
    showLast()
    runInAction(() => (vl.canBeDirtied = null))
  },

  /** The page may be closed without a question, until the next change. */
  stopWarning() {
    globalThis.removeEventListener?.('beforeunload', warn)
  },
}
