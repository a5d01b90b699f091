import { now } from '../../common/clock'
import { EUserRoleSuperAdmin, EUserRoleSystemAdmin } from '../../common/constants'
import { getDateString, onCompanyClock } from '../../common/dates'
import { getSoughtNumber } from '../../common/phoneNumbers'
import { EPropertyImportantCarerFields, EPropertyImportantClientFields } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import type { Model } from '../../model/Model'
import type { Nurse } from '../../model/user/Nurse'
import { isOfficeRole, officeRoleOf, type OfficeRole } from '../../model/user/officeAccounts'
import type { User } from '../../model/user/User'
import type { AccountRole } from '../../model/user/UserRecord'
import { toolsColumn, type Column } from '../../ui/table'
import { IncompleteSign, TeamDots } from './cells'

/** Describes one of the lists of people. */
export interface PeopleList<M extends Model<any>> {
  /** The list's name in the address. */
  name: string
  label: string
  rows: () => M[]
  columns: Column<M>[]
  /** The page that a row opens. */
  address: (row: M) => string
  isInTeam: (row: M, team: string) => boolean
  /** People who have left are only shown on request. */
  isFormer: (row: M) => boolean
  showFormer: string
  add: { to: string; label: string }
  empty: string
}

const isMember = (teams: number[] | null | undefined, team: string) =>
  team === 'all' || (teams ?? []).includes(Number(team))

const teamNames = (teams: number[] | null | undefined) =>
  (teams ?? []).map((id) => vl.teamCollection?.get(id)?.getName()).join(', ')

const nameOf = (row: Client | User) => row.getFullName()

const nameColumn = <M extends Client | User>(): Column<M> => ({
  name: 'name',
  label: t('form.name'),
  value: nameOf,
  width: '21%',
})

/** Shows a person's first phone number. A search finds any of them. */
const phoneColumn = <M extends Model<any>>(
  numbersOf: (row: M) => (string | null | undefined)[],
  width: string,
): Column<M> => ({
  name: 'phone',
  label: t('form.phone'),
  value: (row) =>
    numbersOf(row)
      .flatMap((number) => (number ? [getSoughtNumber(number)] : []))
      .join(' '),
  show: (row) => numbersOf(row).find(Boolean),
  width,
})

/** Says when the service begins or ends, if it hasn't begun yet or has an end. */
function servicePeriod(client: Client) {
  const { serviceStartDate, serviceEndDate } = client.get('clientServiceInformation')
  if (serviceEndDate) return t('people.until', { date: getDateString(onCompanyClock(serviceEndDate)) })
  return serviceStartDate && serviceStartDate > now()
    ? t('people.from', { date: getDateString(onCompanyClock(serviceStartDate)) })
    : ''
}

export function clientList(): PeopleList<Client> {
  const address = (client: Client) => `#people/clients/${client.id}`
  return {
    name: 'clients',
    label: t('people.clients'),
    rows: () => vl.clientCollection?.models ?? [],
    address,
    isInTeam: (client, team) => isMember(client.getTeamsForClient(), team),
    isFormer: (client) => client.hasServiceEnded(),
    showFormer: t('people.show former clients'),
    add: { to: '#people/clients/add', label: t('nav.addClient') },
    empty: t('people.no clients'),
    columns: [
      nameColumn(),
      {
        name: 'dateOfBirth',
        label: t('clients.date of birth'),
        value: (client) => client.getDateOfBirth(),
        show: (client) => (client.isDateOfBirthSet() ? getDateString(client.getDateOfBirth()!) : '-'),
        width: '13%',
      },
      phoneColumn<Client>((client) => [client.get('phone'), client.get('phone2')], '14%'),
      {
        name: 'address',
        label: t('general.address'),
        value: (client) => client.get('clientAddress.addressRoad'),
        width: '19%',
      },
      {
        name: 'team',
        label: t('people.in team'),
        value: (client) => teamNames(client.getTeamsForClient()),
        show: (client) => <TeamDots teams={client.getTeamsForClient()} />,
        width: '10%',
      },
      { name: 'service', label: t('people.service'), value: servicePeriod },
      toolsColumn<Client>({
        nameOf,
        editorOf: (client) => `${address(client)}/view`,
        sign: (client) => <IncompleteSign record={client} important={EPropertyImportantClientFields} />,
      }),
    ],
  }
}

export function carerList(): PeopleList<Nurse> {
  const address = (carer: Nurse) => `#people/carers/${carer.id}`
  return {
    name: 'carers',
    label: t('people.carers'),
    rows: () => vl.nurseCollection?.models ?? [],
    address,
    isInTeam: (carer, team) => isMember(carer.getTeamsForNurse(), team),
    isFormer: (carer) => !carer.isEnabled(),
    showFormer: t('people.show former carers'),
    add: { to: '#people/carers/add', label: t('nav.addCarer') },
    empty: t('people.no carers'),
    columns: [
      nameColumn(),
      phoneColumn<Nurse>((carer) => carer.getPhones(), '16%'),
      { name: 'email', label: t('form.email'), value: (carer) => carer.get('email'), width: '20%' },
      {
        name: 'address',
        label: t('general.address'),
        value: (carer) => carer.get('homeAddress.addressRoad'),
        width: '17%',
      },
      {
        name: 'team',
        label: t('people.in team'),
        value: (carer) => teamNames(carer.getTeamsForNurse()),
        show: (carer) => <TeamDots teams={carer.getTeamsForNurse()} />,
      },
      toolsColumn<Nurse>({
        nameOf,
        editorOf: (carer) => `${address(carer)}/view`,
        sign: (carer) => <IncompleteSign record={carer} important={EPropertyImportantCarerFields} />,
      }),
    ],
  }
}

/** The roles in the list of office users. */
type ListedRole = OfficeRole | 'systemAdmin'

const isListed = (role: AccountRole | undefined): role is ListedRole =>
  isOfficeRole(role) || role === 'systemAdmin'

const nameOfRole = (role: ListedRole) => t(`people.roles.${role}`)

/** "Manager", for "ROLE_MANAGER". */
export function roleNameOf(userRole: string) {
  const role = userRole === EUserRoleSystemAdmin ? 'systemAdmin' : officeRoleOf(userRole)
  return role ? nameOfRole(role) : ''
}

/**
 * Other users can't open the accounts of super administrators either: the back end refuses a new password from them.
 */
export const mayMakeSuperAdmins = () =>
  [EUserRoleSuperAdmin, EUserRoleSystemAdmin].includes(vl.userRole ?? '')

const roleOf = (user: User) => user.get('role') as ListedRole

/** The list of office users. */
export function userList(): PeopleList<User> {
  const address = (user: User) =>
    roleOf(user) === 'systemAdmin' ? `#users/${user.id}` : `#people/users/${roleOf(user)}/${user.id}`
  return {
    name: 'users',
    label: t('people.users'),
    rows: () => vl.userCollection?.filter((user) => isListed(user.get('role'))) ?? [],
    address,
    // Office users see teams but belong to none.
    isInTeam: () => true,
    isFormer: (user) => !user.isEnabled(),
    showFormer: t('people.show former users'),
    add: { to: '#people/users/add/manager', label: t('nav.addUser') },
    empty: t('general.nothing to show'),
    columns: [
      nameColumn(),
      { name: 'role', label: t('people.role'), value: (user) => nameOfRole(roleOf(user)), width: '19%' },
      phoneColumn<User>((user) => user.getPhones(), '16%'),
      { name: 'email', label: t('form.email'), value: (user) => user.get('email') },
      { name: 'username', label: t('people.contact.username'), value: (user) => user.get('username') },
      toolsColumn({ nameOf, editorOf: address }),
    ],
  }
}
