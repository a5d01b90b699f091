import { observable } from 'mobx'

/** What can hold unsaved changes: a record or a list of them. */
export interface Editable {
  markDirty(userMsg?: string): boolean
  markClean(): void
  /** Resolves when what is being saved has been answered, or takes too long. */
  settled?(): Promise<unknown>
}

/**
 * What every room must know. Rooms above add their members at the start and declare them beside that code:
 *
 *     declare module '../common/vl' { interface Vl { clientCollection: ClientCollection | null } }
 */
export interface Vl {
  /** True on the carer's phone page. */
  phoneApp: boolean
  debug: boolean
  /** The role text of the signed-in user, null when nobody is signed in. */
  userRole: string | null
  /** The record that the present screen allows to become dirty. */
  canBeDirtied: Editable | null
  /** The record with unsaved changes. */
  dirty: Editable | null
  /** The screen's own words for the unsaved-changes question. */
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
