import { now } from '../../common/clock'
import { getDateString, getModelDateString, onCompanyClock } from '../../common/dates'
import { nationalNumber, toInternational } from '../../common/phoneNumbers'
import { parsePickerDate } from '../../common/pickerFormats'
import { inFinland } from '../../common/properties'
import { t, texts, type TextKey } from '../../common/texts'
import type { Text, Texts } from '../../common/texts/types'
import { tidyIdentityCode } from '../../common/validators'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import type { ClientRecord } from '../../model/client/ClientRecord'
import { readPath, type Path } from '../../model/paths'
import type { FormOfService } from '../../model/settings/FormOfService'
import { refreshSettings } from '../../model/settings/storedSettings'
import type { VisitType } from '../../model/settings/VisitType'
import { loadSharedAnew } from '../../model/sharedData'
import type { Nurse } from '../../model/user/Nurse'
import { genders, type CarerRecord } from '../../model/user/UserRecord'

/** How to read and write a cell of a file. `read` returns undefined for a value without a meaning here. */
interface Kind {
  read: (cell: string) => unknown
  write?: (value: never) => string | null
  /** The value may be stored in another form than in the file, so users see it before anything is stored. */
  isMended?: boolean
  /** The cell names something that the organisation must already have, such as a team. */
  isReference?: boolean
}

/** Restores the "+" or the zero that spreadsheets remove at the start. */
function readPhone(cell: string) {
  const digits = cell.replace(/[\s()/-]/g, '')
  const isWhole = !/^[1-9]\d{7,}$/.test(digits)
  const number = isWhole ? null : nationalNumber(digits)
  if (!number) return cell
  return number === digits ? `0${cell}` : `+${cell}`
}

/** Spaces make it a text. Spreadsheets show "+353871000001" as 3.53871E+11, and save it so. */
const writePhone = (number: string | null) => number?.replace(/^(\+?\d+)(\d\d)(\d{5})$/, '$1 $2 $3') ?? null

function readDay(cell: string) {
  const date = parsePickerDate(cell)
  return date ? getModelDateString(date) : undefined
}

/** Spreadsheets take "5.3.28" for a day in 2028. Such a client would be unborn, and not be recognised as known. */
function readBirthday(cell: string) {
  const day = readDay(cell)
  return day && day <= getModelDateString(now()) ? day : undefined
}

const writeDay = (day: number | null) => (day ? getDateString(onCompanyClock(day)) : null)

const sameWord = (one: string, other: string) => one.trim().toLowerCase() === other.trim().toLowerCase()

/** A text in all its languages, because the file may come from a colleague who uses another one. */
function allLanguages(key: string): string[] {
  const found = key.split('.').reduce<Text | Texts>((group, word) => (group as Texts)[word]!, texts)
  return Object.values(found as Text)
}

/** Reloads teams, products and invoice contacts, because files name them and a colleague may have just added one. */
export const loadNames = () => Promise.all([loadSharedAnew('teamCollection'), refreshSettings()])

const teams = () => vl.teamCollection?.models ?? []

function readTeams(cell: string) {
  const names = cell.split(/[,;]/).filter((name) => name.trim())
  const found = names.map((name) => teams().find((team) => sameWord(team.getName() ?? '', name))?.id)
  return found.includes(undefined) ? undefined : found
}

type Choice = FormOfService | VisitType

/** An entry in the settings, found by its name in either language. */
const choiceOf = (list: () => Choice[]) => ({
  isReference: true,
  read: (cell: string) => {
    const found = list().find(({ attributes: { nameFI, nameEN } }) =>
      [nameFI, nameEN].some((name) => name && sameWord(name, cell)),
    )
    return found && { id: found.id, removed: false }
  },
  write: (chosen: { id: number } | null) =>
    list()
      .find(({ id }) => id === chosen?.id)
      ?.getLocalizedName() ?? null,
})

const kinds = {
  text: { read: (cell) => cell },
  day: { read: readDay, write: writeDay },
  birthday: { read: readBirthday, write: writeDay },
  phone: { read: readPhone, write: writePhone, isMended: true },
  mobile: { read: toInternational, write: writePhone, isMended: true },
  identity: { read: tidyIdentityCode, isMended: true },
  postCode: {
    read: (cell) => (inFinland() && /^\d{3,4}$/.test(cell) ? cell.padStart(5, '0') : cell),
    isMended: true,
  },
  gender: {
    read: (cell) =>
      genders.find((gender) => allLanguages(`form.genders.${gender}`).some((word) => sameWord(word, cell))),
    write: (gender: (typeof genders)[number]) =>
      gender === 'UNSPECIFIED' ? null : t(`form.genders.${gender}`),
  },
  teams: {
    isReference: true,
    read: readTeams,
    write: (ids: number[]) =>
      teams()
        .filter(({ id }) => ids.includes(id!))
        .map((team) => team.getName())
        .join(', '),
  },
  product: choiceOf(() => vl.settings().activeVisitTypes),
  invoiceContact: choiceOf(() => vl.settings().activeFormsOfService),
} satisfies Record<string, Kind>

/** A column of the files: the path of its value in the record, and its heading. */
export interface PersonColumn {
  path: Path<ClientRecord> | Path<CarerRecord>
  label: TextKey
  kind?: keyof typeof kinds
  isRequired?: boolean
}

const nameColumns: PersonColumn[] = [
  { path: 'lastname', label: 'form.lastname', isRequired: true },
  { path: 'firstnames', label: 'form.firstnames', isRequired: true },
  { path: 'dateOfBirth', label: 'clients.date of birth', kind: 'birthday' },
  { path: 'gender', label: 'form.gender', kind: 'gender' },
]

const addressColumns = (path: 'clientAddress' | 'homeAddress'): PersonColumn[] => [
  { path: `${path}.addressRoad`, label: 'form.addressRoad' },
  { path: `${path}.address2`, label: 'form.address2' },
  { path: `${path}.addressPostalCode`, label: 'form.addressPostalCode', kind: 'postCode' },
  { path: `${path}.addressPostOffice`, label: 'form.addressPostOffice' },
  { path: `${path}.state`, label: 'form.state' },
]

export const clientColumns: PersonColumn[] = [
  ...nameColumns,
  { path: 'healthCareId', label: 'clients.health care id', kind: 'identity' },
  { path: 'customId', label: 'clients.custom id' },
  { path: 'phone', label: 'form.phone', kind: 'phone' },
  { path: 'phone2', label: 'people.client.second phone', kind: 'phone' },
  { path: 'email', label: 'form.email' },
  ...addressColumns('clientAddress'),
  { path: 'clientAddress.accessToHome', label: 'form.accessToHome' },
  {
    path: 'clientServiceInformation.serviceStartDate',
    label: 'people.client.service starts',
    kind: 'day',
  },
  { path: 'clientServiceInformation.serviceEndDate', label: 'people.client.service ends', kind: 'day' },
  { path: 'teamsForClient', label: 'people.client.teams', kind: 'teams' },
  {
    path: 'clientServiceInformation.defaultVisitType',
    label: 'form.schedule.visit type',
    kind: 'product',
  },
  {
    path: 'clientServiceInformation.serviceForm',
    label: 'form.schedule.invoice contact',
    kind: 'invoiceContact',
  },
]

export const carerColumns: PersonColumn[] = [
  ...nameColumns,
  { path: 'username', label: 'people.contact.username', isRequired: true },
  { path: 'employeeId', label: 'people.carer.employeeId' },
  { path: 'personalID', label: 'people.carer.personalID', kind: 'identity' },
  { path: 'phonenumbers.phoneMobile', label: 'people.contact.mobile', kind: 'mobile' },
  { path: 'phonenumbers.phoneHome', label: 'people.contact.home', kind: 'phone' },
  { path: 'email', label: 'form.email' },
  ...addressColumns('homeAddress'),
  { path: 'serviceInformation.workStartDate', label: 'people.carer.workStartDate', kind: 'day' },
  { path: 'teamsForNurse', label: 'people.client.teams', kind: 'teams' },
]

const kindOf = ({ kind = 'text' }: PersonColumn): Kind => kinds[kind]

const withoutBlanks = (text: string) => text.replace(/\s/g, '')

/** Ignores spaces, because older files have "User name". */
export const isNamed = (column: PersonColumn, heading: string) =>
  allLanguages(column.label).some((label) => sameWord(withoutBlanks(label), withoutBlanks(heading)))

export const readCell = (column: PersonColumn, cell: string) => kindOf(column).read(cell)
export const isMended = (column: PersonColumn) => Boolean(kindOf(column).isMended)
export const isReference = (column: PersonColumn) => Boolean(kindOf(column).isReference)

/** How the file writes a value of the record. */
function writeCell(column: PersonColumn, value: unknown) {
  const { write } = kindOf(column)
  return write ? write(value as never) : (value as string | null)
}

/** A table with a line for each person, which the import can read again. */
export function peopleTable(columns: readonly PersonColumn[], people: readonly (Client | Nurse)[]) {
  return [
    columns.map(({ label }) => t(label)),
    ...people.map(({ attributes }) =>
      columns.map((column) => writeCell(column, readPath(attributes, column.path))),
    ),
  ]
}
