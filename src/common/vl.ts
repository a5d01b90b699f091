import { observable } from 'mobx'

/** What can hold unsaved changes: a record or a list of them. */
export interface Editable {
  markDirty(userMsg?: string): boolean
  markClean(): void
  /** Resolves when the back end has answered the current save, or when that takes too long. */
  settled?(): Promise<unknown>
}

/**
 * What every part of the app has to know. Folders above add their members at the start, and declare them next to that
 * code:
 *
 *     declare module '../common/vl' { interface Vl { clientCollection: ClientCollection | null } }
 */
export interface Vl {
  /** True in the carer's phone app. */
  phoneApp: boolean
  debug: boolean
  /** The signed-in user's role; null if nobody is signed in. */
  userRole: string | null
  /** The record that the current screen allows to become dirty. */
  canBeDirtied: Editable | null
  /** The record with unsaved changes. */
  dirty: Editable | null
  /** The screen's own text for the question about unsaved changes. */
  dirtyMessage: string | null
}

export const vl = observable(
  {
    phoneApp: false,
    debug: false,
    userRole: null,
    canBeDirtied: null,
    dirty: null,
    dirtyMessage: null,
  } as unknown as Vl,
  {},
  { deep: false },
)
