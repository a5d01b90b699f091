import { backendRoot } from '../common/backendRoot'
import { vl } from '../common/vl'

/** The owner of records. Ids are only valid for one back end. */
export interface Owner {
  root: string
  userId: number | null
}

export const currentOwner = (): Owner => ({ root: backendRoot(), userId: vl.user?.id ?? null })

export const isSameOwner = (a: Owner, b: Owner) => a.root === b.root && a.userId === b.userId
