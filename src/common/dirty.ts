import { runInAction } from 'mobx'
import { leaveQuestion } from './navigation/leaving'
import { t } from './texts'
import { vl, type Editable } from './vl'

const warn = (event: BeforeUnloadEvent) => {
  event.preventDefault()
  // Current browsers show their own text; older web views show this one.
  event.returnValue = vl.dirtyMessage ?? t('form.you have unsaved changes to this page')
}

/** Everything with unsaved changes, the latest last: a page, and the dialogs above it. */
const unsaved: { record: Editable; message: string | null }[] = []

function showLast() {
  const last = unsaved.at(-1)
  runInAction(() => {
    vl.dirty = last?.record ?? null
    vl.dirtyMessage = last?.message ?? null
  })
  if (last) globalThis.addEventListener?.('beforeunload', warn)
  else {
    dirtyState.stopWarning()
    // A save may have succeeded while the user was asked.
    leaveQuestion.answer?.(false)
  }
}

/** Keeps track of unsaved changes, and warns before the user closes the page. */
export const dirtyState = {
  /** A record becomes dirty only if the screen has named it in `vl.canBeDirtied`. Forms call `hold` themselves. */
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

  /** Guards what is below again, such as the page below a dialog. */
  markClean(record: Editable) {
    const place = unsaved.findIndex((one) => one.record === record)
    if (place < 0) return
    unsaved.splice(place, 1)
    showLast()
  },

  /** Forgets all unsaved changes, because the user leaves the screen. */
  drop() {
    unsaved.length = 0
    showLast()
    runInAction(() => (vl.canBeDirtied = null))
  },

  /** Lets the user close the page without a question until the next change. */
  stopWarning() {
    globalThis.removeEventListener?.('beforeunload', warn)
  },
}
