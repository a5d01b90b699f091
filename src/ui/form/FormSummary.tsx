import { Anchor } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { Fragment } from 'react'
import { t } from '../../common/texts'
import type { Model } from '../../model/Model'
import { AlertArea } from '../AlertArea'
import type { Form } from './Form'
import classes from './form.module.css'

const fieldAt = (path: string) =>
  document.querySelector<HTMLInputElement>(`[data-path="${CSS.escape(path)}"]`)

interface FormSummaryProps {
  form: Form<Model<any>>
  /** Names a field that isn't drawn just now, as on another tab. */
  labelOf?: (path: string) => string | undefined
  /** Shows such a field, so that it can take the focus. */
  onReveal?: (path: string) => void
}

/** What holds a save up: each refused field, and each that a colleague has changed too, as a way there. */
export const FormSummary = observer(function FormSummary({ form, labelOf, onReveal }: FormSummaryProps) {
  const links = (paths: string[]) =>
    paths.map((path, index) => {
      // The label that stands at the field is the name that people know.
      const label = labelOf?.(path) ?? fieldAt(path)?.labels?.[0]?.firstChild?.textContent
      return (
        <Fragment key={path}>
          {index > 0 && ', '}
          {label ? (
            <Anchor
              component="button"
              type="button"
              c="inherit"
              td="underline"
              onClick={() => {
                onReveal?.(path)
                requestAnimationFrame(() => fieldAt(path)?.focus())
              }}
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

/** "3 unsaved changes" */
export const ChangeCount = observer(function ChangeCount({ form }: { form: Form<Model<any>> }) {
  const count = form.changes.length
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
