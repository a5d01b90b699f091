import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import type { FormEvent, ReactNode } from 'react'
import { hashHistory } from '../../common/navigation/HashHistory'
import { t } from '../../common/texts'
import { AlertArea } from '../AlertArea'
import { leaveField } from '../leaveField'
import { steadyButtons } from '../steadyButtons'
import { UnreadTextsContext } from '../unreadTexts'
import { useAction } from '../useAction'
import { usePageMark } from '../usePageMark'
import classes from './form.module.css'
import { ChangeCount, type ChangeCountProps } from './FormSummary'

export interface FormPageProps extends ChangeCountProps {
  children: ReactNode
  /** Without it there is no Cancel button. */
  onCancel?: () => void
  /**
   * Called when everything is saved. `isDone` is false if the user has gone on to another screen or typed more meanwhile: then
   * open nothing else.
   */
  onSaved?: (isDone: boolean) => unknown
  /** The label of the button, if it isn't "Save". */
  action?: string
  /** Replaces the form's own save if further steps belong to it. Returns false if something has to be fixed first. */
  onSave?: () => Promise<boolean>
}

/** A page that edits one record, with a Save bar at the bottom edge. */
export const FormPage = observer(function FormPage({
  form,
  fieldOf,
  children,
  onCancel,
  onSaved,
  action = t('functions.save'),
  onSave = form.save,
}: FormPageProps) {
  usePageMark('form')
  const { run, isRunning, failure } = useAction(onSave)

  async function submit(event: FormEvent) {
    event.preventDefault()
    const isHere = hashHistory.watch()
    if (await run()) await onSaved?.(isHere() && !form.hasChanges)
  }

  return (
    <UnreadTextsContext.Provider value={form.unread}>
      <form
        noValidate
        className={classes.page}
        onSubmitCapture={leaveField}
        onSubmit={(event) => void submit(event)}
        {...steadyButtons}
      >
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
