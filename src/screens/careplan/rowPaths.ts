import type { CareplanRowRecord } from '../../model/careplan/CareplanRecord'
import type { Model } from '../../model/Model'
import type { Form } from '../../ui/form'

/** The form of a client's plan, or of the template. */
export type RowsForm = Form<Model<any>>

type Field = keyof CareplanRowRecord

/** The path of a row's field in its form. Rows keep their index, because a deleted one is only flagged. */
export const getPath = (place: number, field: Field) => `rows.${place}.${field}`

/** The path at which the form notes a colleague's change to a field. Without a field, it notes that the row is gone. */
export const getConflictPath = (id: number | null, field?: Field) =>
  field ? `rows.#${id}.${field}` : `rows.#${id}`

/** Whether the row isn't saved yet. Such a row is marked as changed as a whole, not field by field. */
export const isAdded = (form: RowsForm, place: number) =>
  place >= (form.record.get('rows') as unknown[]).length
