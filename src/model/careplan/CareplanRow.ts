import { t } from '../../common/texts'
import { changesSince } from '../changesSince'
import { Collection } from '../Collection'
import { Model, type Invalid, type SyncOptions } from '../Model'
import type { CareplanRowRecord } from './CareplanRecord'

export type Priority = 0 | 2 | 3

/** The priority that a row's status stands for; null when none is chosen. */
export function getPriority(status: number | null | undefined): Priority | null {
  if (status == null) return null
  if (status === 1) return 2
  return status === 2 || status === 3 ? status : 0
}

/** Some back ends leave out a status that nobody has chosen. */
export const lacksPriority = ({ status, isDeleted }: CareplanRowRecord) =>
  !isDeleted && getPriority(status) === null

/** One category of a client's care. */
export class CareplanRow extends Model<CareplanRowRecord> {
  protected override defaults(): CareplanRowRecord {
    return {
      id: null,
      category: null,
      status: null,
      need: null,
      goal: null,
      interventions: null,
      services: null,
      isDeleted: null,
    }
  }

  getStatus() {
    return this.get('status')
  }
}

export class CareplanRowCollection extends Collection<CareplanRow> {
  protected make(values: Partial<CareplanRowRecord>) {
    return new CareplanRow(values)
  }

  override comparator(row: CareplanRow) {
    return row.get('category')
  }
}

/** The form's messages for rows that have the same category as another one. */
export function getDuplicateMessages(rows: readonly CareplanRowRecord[]): Invalid['messages'] {
  const isSame = (row: CareplanRowRecord, other: CareplanRowRecord) =>
    row !== other && !other.isDeleted && row.category === other.category
  const messages = rows.flatMap((row, place) =>
    !row.isDeleted && rows.some((other) => isSame(row, other))
      ? [[`rows.${place}.category`, t('clients.careplan.duplicate rows')]]
      : [],
  )
  return Object.fromEntries(messages)
}

/**
 * Only sends changed rows, and only the changes in them. The back end keeps the rest, which colleagues may be changing. So rows that
 * are gone here are sent as deleted: a save whose answer was lost may have stored new rows that the user has changed since.
 */
export function withChangedRows<T extends { rows?: CareplanRowRecord[] }>(
  sent: T,
  { since }: SyncOptions,
): T {
  if (!since || !sent.rows) return sent
  const { rows: before } = since as { rows: CareplanRowRecord[] }
  const rows = sent.rows.flatMap((row) => {
    const was = before.find(({ id }) => id !== null && id === row.id)
    const changes = was ? changesSince(was, row) : row
    return Object.keys(changes).length ? [{ ...changes, id: row.id } as CareplanRowRecord] : []
  })
  const gone = before.filter(({ id }) => !sent.rows!.some((row) => row.id === id))
  return { ...sent, rows: [...rows, ...gone.map((row) => ({ ...row, isDeleted: true }))] }
}

/** What a copied or imported row takes over from a template. It becomes a new row of its plan. */
export function copyTemplateRow(row: CareplanRowRecord): CareplanRowRecord {
  const { category, need, goal, interventions, services } = row
  return {
    id: null,
    category,
    status: null,
    need,
    goal,
    interventions,
    services: services && [...services],
    isDeleted: null,
  }
}
