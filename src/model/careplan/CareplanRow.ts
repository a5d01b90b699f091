import { Collection } from '../Collection'
import { Model } from '../Model'
import type { CareplanRowRecord } from './CareplanRecord'

export type Priority = 0 | 2 | 3

/** The priority that a row's status stands for; null when none is chosen. */
export function getPriority(status: number | null | undefined): Priority | null {
  if (status == null) return null
  if (status === 1) return 2
  return status === 2 || status === 3 ? status : 0
}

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

/** The places of the rows that share their category with another one. */
export function findDuplicates(rows: readonly CareplanRowRecord[]): number[] {
  const isSame = (row: CareplanRowRecord, other: CareplanRowRecord) =>
    row !== other && !other.isDeleted && row.category === other.category
  return rows.flatMap((row, place) =>
    !row.isDeleted && rows.some((other) => isSame(row, other)) ? [place] : [],
  )
}

/** What a copy or an import takes over of a template's row: it is a new one of that plan. */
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
