import { t } from '../../common/texts'
import { Client } from '../../model/client/Client'
import type { Invalid } from '../../model/Model'
import { getTeamLimits } from '../../model/team/teamLimits'
import { Nurse } from '../../model/user/Nurse'
import {
  carerColumns,
  clientColumns,
  isMended,
  isNamed,
  isReference,
  readCell,
  type PersonColumn,
} from './personColumns'

export type PeopleKind = 'clients' | 'nurses'

/** A person in a file, checked as far as possible without the back end. */
export interface FileLine {
  /** The line's number in the spreadsheet. */
  number: number
  person: Client | Nurse
  /** Values that will be stored in another form than in the file. */
  mended: string[]
  errors: string[]
}

export const columnsOf = (kind: PeopleKind) => (kind === 'clients' ? clientColumns : carerColumns)

/** Checks all but the PIN, which new carers get later. */
const check = (person: Client | Nurse): Invalid | undefined =>
  person instanceof Client
    ? person.validate()
    : person.validateAllItems({ ...person.getValidators(), password: undefined })

const withoutGaps = (text: unknown) => String(text).replace(/[\s()/-]/g, '')

function readLine(
  kind: PeopleKind,
  headings: string[],
  columns: (PersonColumn | undefined)[],
  cells: string[],
  number: number,
) {
  const values: Record<string, unknown> = {}
  // A comma in an address without quotation marks moves all later cells of the line to the right.
  const errors = cells
    .filter((cell, place) => cell && !headings[place])
    .map((value) => t('interfaces.no heading', { value }))
  const mended: string[] = []
  for (const [place, column] of columns.entries()) {
    const from = cells[place]
    if (!column || !from) continue
    const label = t(column.label)
    const to = readCell(column, from)
    if (to !== undefined) values[column.path] = to
    else {
      const reason = isReference(column) ? 'interfaces.not there yet' : 'interfaces.not valid'
      errors.push(`${label}: ${t(reason, { value: from })}`)
    }
    if (isMended(column) && withoutGaps(to) !== withoutGaps(from))
      mended.push(t('interfaces.read as', { label, from, to }))
  }
  // People get no team if the file names none, unless the user is limited to teams and would lose sight of them: then
  // they get the chosen team, as in the editor.
  const teams = columnsOf(kind).find((column) => column.kind === 'teams')!.path
  if (!getTeamLimits()) values[teams] ??= []
  const person = kind === 'clients' ? new Client().set(values as never) : new Nurse().set(values as never)
  for (const [path, message] of Object.entries(check(person)?.messages ?? {})) {
    const column = columnsOf(kind).find((one) => one.path === path)
    errors.push(column ? `${t(column.label)}: ${message}` : message)
  }
  return { number, person, mended, errors }
}

/** Finds a date written the American way: "01/04/1938" in the same file then isn't the first of April. */
const findMonthFirst = (columns: (PersonColumn | undefined)[], rows: string[][]) =>
  rows
    .flatMap((row) => row.filter((_cell, place) => ['day', 'birthday'].includes(columns[place]?.kind ?? '')))
    .find((cell) => /^(0?[1-9]|1[0-2])\/(1[3-9]|2\d|3[01])\/\d{4}$/.test(cell))

/**
 * Reads the people in a file by its headings, in any order. `missing` names required columns that the file lacks,
 * `repeated` those that it has more than once.
 */
export function readPeople(kind: PeopleKind, rows: string[][]) {
  const isFilled = (row: string[]) => row.some(Boolean)
  const first = rows.findIndex(isFilled)
  const headings = rows[first] ?? []
  const columns = headings.map((heading) => columnsOf(kind).find((column) => isNamed(column, heading)))
  const missing = columnsOf(kind).filter((column) => column.isRequired && !columns.includes(column))
  const repeated = columnsOf(kind).filter((column) => columns.indexOf(column) !== columns.lastIndexOf(column))
  return {
    missing: missing.map(({ label }) => t(label)),
    repeated: repeated.map(({ label }) => t(label)),
    monthFirst: findMonthFirst(columns, rows),
    leftOut: headings.filter((heading, place) => heading && !columns[place]),
    lines: missing.length
      ? []
      : rows.flatMap((row, place) =>
          place > first && isFilled(row) ? [readLine(kind, headings, columns, row, place + 1)] : [],
        ),
  }
}
