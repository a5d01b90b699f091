import type { CareplanRowRecord } from '../../model/careplan/CareplanRecord'

type Field = keyof CareplanRowRecord

/** The path of a row's field in its form. Rows keep their places: one that is taken out is only flagged. */
export const getPath = (place: number, field: Field) => `rows.${place}.${field}`

/** The same where a colleague's change is noted; without a field, that the row is gone. */
export const getConflictPath = (id: number | null, field?: Field) =>
  field ? `rows.#${id}.${field}` : `rows.#${id}`
