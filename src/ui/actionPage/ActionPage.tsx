import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useRef, useState, type ReactNode } from 'react'
import { t } from '../../common/texts'
import { AlertArea } from '../AlertArea'
import { makeUnreadTexts, UnreadTextsContext } from '../unreadTexts'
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

interface ActionBarProps {
  /** The way back, then the next step, marked `data-next`: it takes the room that is left. */
  children: ReactNode
  /** Why the last try failed. */
  failure?: ReactNode | readonly string[]
  /** Why the next step can't be taken now. */
  hindrance?: string | null | false
}

/** Always in reach at the bottom edge of a phone's page, below which it comes last. */
export const ActionBar = observer(function ActionBar({ children, failure, hindrance }: ActionBarProps) {
  return (
    <div className={classes.bar}>
      <AlertArea>{failure}</AlertArea>
      {hindrance && <div className={classes.hindrance}>{hindrance}</div>}
      <div className={classes.buttons}>{children}</div>
    </div>
  )
})

/** A page of the phone as high as the window, so that its bar lies at the bottom edge also when there is little on it. */
export const PhonePage = ({ children, bar }: { children: ReactNode; bar: ReactNode }) => (
  <div className={classes.page}>
    <div className={classes.content}>{children}</div>
    {bar}
  </div>
)
