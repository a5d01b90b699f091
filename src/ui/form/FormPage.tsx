import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import type { FormEvent, ReactNode } from 'react'
import { t } from '../../common/texts'
import { AlertArea } from '../AlertArea'
import { UnreadTextsContext } from '../unreadTexts'
import { useAction } from '../useAction'
import classes from './form.module.css'
import { ChangeCount, type ChangeCountProps } from './FormSummary'

export interface FormPageProps extends ChangeCountProps {
  children: ReactNode
  /** Without it there is nowhere to go back to. */
  onCancel?: () => void
  /** Told when everything is saved. */
  onSaved?: () => unknown
  /** The word on the button, where it isn't "Save". */
  action?: string
  /** In place of the form's own save: steps that belong to it. Answers false when it wasn't ready. */
  onSave?: () => Promise<boolean>
}

/** A page that edits one record, with its Save bar at the bottom edge. */
export const FormPage = observer(function FormPage({
  form,
  fieldOf,
  children,
  onCancel,
  onSaved,
  action = t('functions.save'),
  onSave = form.save,
}: FormPageProps) {
  const { run, isRunning, failure } = useAction(onSave)

  async function submit(event: FormEvent) {
    event.preventDefault()
    if (await run()) await onSaved?.()
  }

  return (
    <UnreadTextsContext.Provider value={form.unread}>
      <form noValidate className={classes.page} onSubmit={(event) => void submit(event)}>
        {children}
        <div className={classes.saveBar}>
          {failure.length > 0 && (
            <div className={classes.summary}>
              <AlertArea>{failure}</AlertArea>
            </div>
          )}
          <ChangeCount form={form} fieldOf={fieldOf} />
          {onCancel && (
            <Button variant="default" disabled={isRunning} onClick={onCancel}>
              {t('functions.cancel')}
            </Button>
          )}
          <Button type="submit" loading={isRunning}>
            {action}
          </Button>
        </div>
      </form>
    </UnreadTextsContext.Provider>
  )
})
