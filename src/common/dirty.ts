import { runInAction } from 'mobx'
import { t } from './texts'
import { vl, type Editable } from './vl'

const warn = (event: BeforeUnloadEvent) => {
  event.preventDefault()
  // Browsers show words of their own; older web views show these.
  event.returnValue = vl.dirtyMessage ?? t('form.you have unsaved changes to this page')
}

/** The one record with unsaved changes, and the page-leave warning that goes with it. */
export const dirtyState = {
  markDirty(record: Editable, userMsg?: string) {
    if (record !== vl.canBeDirtied) return true
    runInAction(() => {
      vl.dirty = record
      vl.dirtyMessage = userMsg ?? null
    })
    globalThis.addEventListener?.('beforeunload', warn)
    return true
  },

  markClean(record: Editable) {
    if (record !== vl.dirty) return
    runInAction(() => {
      vl.dirty = null
      vl.dirtyMessage = null
    })
    dirtyState.stopWarning()
  },

  /** The screen with its changes is left. */
  drop() {
    if (vl.dirty) dirtyState.markClean(vl.dirty)
    runInAction(() => (vl.canBeDirtied = null))
  },

  /** The page may be closed without a question, until the next change. */
  stopWarning() {
    globalThis.removeEventListener?.('beforeunload', warn)
  },
}
