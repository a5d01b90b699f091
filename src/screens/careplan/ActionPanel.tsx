import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useState, type FormEvent, type ReactNode } from 'react'
import { AlertArea } from '../../ui/AlertArea'
import { t } from '../../common/texts'
import { leaveField } from '../../ui/leaveField'
import { steadyButtons } from '../../ui/steadyButtons'
import { makeUnreadTexts, UnreadTextsContext } from '../../ui/unreadTexts'
import { useAction } from '../../ui/useAction'
import classes from './careplan.module.css'

interface ActionPanelProps {
  action: string
  onAction: () => Promise<unknown>
  onCancel: () => void
  /** The plan's form, which typing in this panel marks as unsaved. */
  form: { hasChanges: boolean; markClean: () => void }
  children: ReactNode
}

/** Replaces the tools above the plan: one field, and a button that uses it. */
export const ActionPanel = observer(function ActionPanel({
  action,
  onAction,
  onCancel,
  form,
  children,
}: ActionPanelProps) {
  const { run, isRunning, failure } = useAction(onAction)
  const [unread] = useState(makeUnreadTexts)
  useEffect(
    () => () => {
      if (!form.hasChanges) form.markClean()
    },
    [form],
  )

  function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    // If the typed text can't be read, don't use the previous value instead.
    if (unread.size) event.currentTarget.querySelector<HTMLInputElement>('[data-unread]')?.focus()
    else void run()
  }

  return (
    <form noValidate className={classes.panel} onSubmitCapture={leaveField} onSubmit={submit}>
      <UnreadTextsContext.Provider value={unread}>{children}</UnreadTextsContext.Provider>
      <AlertArea>{failure}</AlertArea>
      <div className={classes.buttons} {...steadyButtons}>
        <Button variant="default" disabled={isRunning} onClick={onCancel}>
          {t('functions.cancel')}
        </Button>
        <Button type="submit" loading={isRunning}>
          {action}
        </Button>
      </div>
    </form>
  )
})
