import type { CareplanRowRecord } from '../../model/careplan/CareplanRecord'
import type { Model } from '../../model/Model'
import type { Form } from '../../ui/form'

/** The form of a client's plan, or of the template. */
export type RowsForm = Form<Model<any>>

type Field = keyof CareplanRowRecord

/** The path of a row's field in its form. Rows keep their places: one that is taken out is only flagged. */
export const getPath = (place: number, field: Field) => `rows.${place}.${field}`

/** The same where a colleague's change is noted; without a field, that the row is gone. */
export const getConflictPath = (id: number | null, field?: Field) =>
  field ? `rows.#${id}.${field}` : `rows.#${id}`

/** Whether the row is no part of the saved record yet: then the row as a whole is marked as changed, not each field. */
export const isAdded = (form: RowsForm, place: number) =>
  place >= (form.record.get('rows') as unknown[]).length
