import { observer } from 'mobx-react-lite'
import type { Model } from '../../../model/Model'
import { ColleagueNote } from '../ColleagueNote'
import type { Form } from '../Form'
import classes from './editor.module.css'
import { isFieldOf, shownFields, type Field, type FieldList, type Kind } from './fields'
import { kinds } from './kinds'

interface FieldsProps<M extends Model<any>> {
  form: Form<M>
  fields: FieldList<M['attributes']>
}

/** The fields of a form in as many columns as fit: two in a dialog, three on a page. */
export function Fields<M extends Model<any>>({ form, fields }: FieldsProps<M>) {
  return (
    <div className={classes.fields}>
      {shownFields(fields).map((field) => (
        <FieldView key={String(field.path)} form={form as unknown as Form<Model<any>>} field={field} />
      ))}
    </div>
  )
}

interface FieldViewProps {
  form: Form<Model<any>>
  field: Field<any>
}

const FieldView = observer(function FieldView({ form, field }: FieldViewProps) {
  const draw = kinds[field.kind as Kind] as (form: Form<Model<any>>, field: unknown) => React.ReactNode
  // What a colleague has changed in an entry of the field's list, or in another value that the field edits.
  const within = [...form.conflicts.keys()].filter((path) => path !== field.path && isFieldOf(path, field))
  return (
    <div className={classes.field} data-wide={field.isWide} data-kind={field.kind}>
      {draw(form, field)}
      {within.map((path) => (
        <ColleagueNote key={path} form={form} path={path} show={'show' in field ? field.show : undefined} />
      ))}
    </div>
  )
})
