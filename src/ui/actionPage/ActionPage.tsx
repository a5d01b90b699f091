import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useRef, useState, type ReactNode } from 'react'
import { t } from '../../common/texts'
import { makeUnreadTexts, UnreadTextsContext } from '../unreadTexts'
import { ActionBar, PhonePage } from './ActionBar'
import classes from './ActionPage.module.css'

interface ActionPageProps {
  title?: string
  children: ReactNode
  /** The word for the next step. */
  action?: string
  onAction: () => unknown
  isRunning: boolean
  /** Why the last try failed, a line for each reason. */
  failure: readonly string[]
  /** Without it the page has no way back of its own. */
  onClose?: () => void
}

/** A page of the phone with one thing to do: its buttons lie always in reach at the bottom edge. */
export const ActionPage = observer(function ActionPage({
  title,
  children,
  action,
  onAction,
  isRunning,
  failure,
  onClose,
}: ActionPageProps) {
  const [unread] = useState(makeUnreadTexts)

  const page = useRef<HTMLDivElement>(null)

  function act() {
    // What can't be read isn't replaced by what was there before.
    if (unread.size) page.current?.querySelector<HTMLInputElement>('[data-unread]')?.focus()
    else void onAction()
  }

  // No form: the keyboard's Enter, with which people put it away, must send nothing.
  const bar = (action || onClose) && (
    <ActionBar failure={failure}>
      {onClose && (
        <Button variant="default" disabled={isRunning} onClick={onClose}>
          {t('functions.close')}
        </Button>
      )}
      {action && (
        <Button data-next loading={isRunning} onClick={act}>
          {action}
        </Button>
      )}
    </ActionBar>
  )
  return (
    <PhonePage bar={bar}>
      <div ref={page}>
        {title && <h1 className={classes.title}>{title}</h1>}
        <UnreadTextsContext.Provider value={unread}>{children}</UnreadTextsContext.Provider>
      </div>
    </PhonePage>
  )
})

/** A white part of such a page. */
export const ActionSection = ({ title, children }: { title?: string; children: ReactNode }) => (
  <section className={classes.section}>
    {title && <h2 className={classes.heading}>{title}</h2>}
    {children}
  </section>
)
