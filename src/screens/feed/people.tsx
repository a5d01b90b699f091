import { Anchor } from '@mantine/core'
import type { ReactNode } from 'react'
import { EUserRoleCarer, EUserRoleContact } from '../../common/constants'
import { isUserRole } from '../../common/signedIn'
import { isOfficeRole, officeAccounts } from '../../model/user/officeAccounts'
import type { AccountRole } from '../../model/user/UserRecord'

export const picturesOf = (role: AccountRole | undefined) =>
  isOfficeRole(role) ? officeAccounts[role].pictures : 'nurses'

/** The address of a person's page. Carers and contacts can't open it, so they see names as plain text. */
export function getPageOf(kind: 'client' | AccountRole | undefined, id: number | null) {
  if (id === null || isUserRole(EUserRoleCarer) || isUserRole(EUserRoleContact)) return undefined
  if (kind === 'client') return `#people/clients/${id}`
  if (kind === 'carer') return `#people/carers/${id}`
  return isOfficeRole(kind) ? `#people/users/${kind}/${id}` : undefined
}

/** Links to the person's page if the reader may open it. */
export const PersonName = ({ page, children }: { page?: string; children: ReactNode }) =>
  page ? (
    <Anchor href={page} fw={650} inherit>
      {children}
    </Anchor>
  ) : (
    <strong>{children}</strong>
  )
