import { Anchor } from '@mantine/core'
import type { ReactNode } from 'react'
import { EUserRoleCarer, EUserRoleContact } from '../../common/constants'
import { isUserRole } from '../../common/signedIn'
import type { AccountRole } from '../../model/user/UserRecord'

/** The roles in the office, and where the pictures of each are. */
const office = {
  superAdmin: 'superAdmins',
  admin: 'admins',
  manager: 'managers',
  clientcoordinator: 'clientcoordinators',
  enquiryAdmin: 'enquiryAdmins',
} as const

const isOffice = (role: AccountRole | undefined): role is keyof typeof office => !!role && role in office

export const picturesOf = (role: AccountRole | undefined) => (isOffice(role) ? office[role] : 'nurses')

/** The address of a person's page. Carers and contacts can't open it, so they see names as plain text. */
export function getPageOf(kind: 'client' | AccountRole | undefined, id: number | null) {
  if (id === null || isUserRole(EUserRoleCarer) || isUserRole(EUserRoleContact)) return undefined
  if (kind === 'client') return `#people/clients/${id}`
  if (kind === 'carer') return `#people/carers/${id}`
  return isOffice(kind) ? `#people/users/${kind}/${id}` : undefined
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
