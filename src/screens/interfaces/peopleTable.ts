import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import { readPath } from '../../model/paths'
import type { Nurse } from '../../model/user/Nurse'
import { writeCell, type PersonColumn } from './personColumns'

/** A file with a line for each, which the import can read again. */
export function peopleTable(columns: readonly PersonColumn[], people: readonly (Client | Nurse)[]) {
  return [
    columns.map(({ label }) => t(label)),
    ...people.map(({ attributes }) =>
      columns.map((column) => writeCell(column, readPath(attributes, column.path))),
    ),
  ]
}
