import { Anchor } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { Fragment } from 'react'
import { t } from '../../common/texts'
import { AlertArea } from '../AlertArea'
import type { Form } from './Form'
import classes from './form.module.css'

/** Lists what prevents saving, with links to the fields: refused values, and those that a colleague has changed too. */
export const FormSummary = observer(function FormSummary({ form }: { form: Form<any> }) {
  const links = (paths: string[]) =>
    paths.map((path, index) => {
      // The label that people see at the field.
      const label = fieldAt(path)?.labels?.[0]?.firstChild?.textContent
      return (
        <Fragment key={path}>
          {index > 0 && ', '}
          {label ? (
            <Anchor
              component="button"
              type="button"
              c="inherit"
              td="underline"
              onClick={() => focusField(path)}
            >
              {label}
            </Anchor>
          ) : (
            form.problems[path]
          )}
        </Fragment>
      )
    })
  const problems = Object.keys(form.problems)
  const conflicts = [...form.conflicts.keys()]
  return (
    <>
      {problems.length > 0 && (
        <AlertArea>
          <>
            {t('validation.fix validations')}: {links(problems)}
          </>
        </AlertArea>
      )}
      {conflicts.length > 0 && (
        <AlertArea kind="info">
          <>
            {t('form.choose between changes')} {links(conflicts)}
          </>
        </AlertArea>
      )}
    </>
  )
})

export interface ChangeCountProps {
  form: Form<any>
  /** The field of a path. Several paths of one field count as one change. */
  fieldOf?: (path: string) => unknown
}

/** "3 unsaved changes" */
export const ChangeCount = observer(function ChangeCount({
  form,
  fieldOf = (path) => path,
}: ChangeCountProps) {
  const count = new Set(form.changes.map(fieldOf)).size
  return (
    <span className={classes.count}>
      {count > 0 && (
        <>
          <ChangeDot /> {t('form.unsaved changes', { count })}
        </>
      )}
    </span>
  )
})

export const ChangeDot = () => <span className={classes.dot} aria-hidden />

const fieldAt = (path: string) =>
  document.querySelector<HTMLInputElement>(`[data-path="${CSS.escape(path)}"]`)

/** Puts the cursor into the input of a path once it is rendered, or else into the field around it. */
export const focusField = (path: string, around = path) =>
  void requestAnimationFrame(() => (fieldAt(path) ?? fieldAt(around))?.focus())
