import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useRef, useState, type ReactNode } from 'react'
import { t } from '../../common/texts'
import { AlertArea } from '../AlertArea'
import { makeUnreadTexts, UnreadTextsContext } from '../unreadTexts'
import { usePageMark } from '../usePageMark'
import classes from './ActionPage.module.css'

interface ActionPageProps {
  title?: string
  children: ReactNode
  /** The label of the button for the next step. */
  action?: string
  onAction: () => unknown
  isRunning: boolean
  /** Why the last attempt failed, one line per reason. */
  failure: readonly string[]
  /** Without it the page has no Close button. */
  onClose?: () => void
}

/** A page on the phone with one thing to do. Its buttons are always in reach at the bottom edge. */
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
    // Don't save the previous value in place of text that can't be read: go to its field instead.
    if (unread.size) page.current?.querySelector<HTMLInputElement>('[data-unread]')?.focus()
    else void onAction()
  }

  // This isn't a form, because people press Enter to hide the phone's keyboard, and that must not send anything.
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

/** A white section of such a page. */
export const ActionSection = ({ title, children }: { title?: string; children: ReactNode }) => (
  <section className={classes.section}>
    {title && <h2 className={classes.heading}>{title}</h2>}
    {children}
  </section>
)

interface ActionBarProps {
  /** The Close button, then the next step. The one marked `data-next` takes the remaining width. */
  children: ReactNode
  /** Why the last attempt failed. */
  failure?: ReactNode | readonly string[]
  /** Why the next step isn't possible now. */
  hindrance?: string | null | false
}

/** The buttons at the bottom edge of a phone page, always in reach. Put it last on the page. */
export const ActionBar = observer(function ActionBar({ children, failure, hindrance }: ActionBarProps) {
  return (
    <div className={classes.bar}>
      <AlertArea>{failure}</AlertArea>
      {hindrance && <div className={classes.hindrance}>{hindrance}</div>}
      <div className={classes.buttons}>{children}</div>
    </div>
  )
})

/** A phone page at least as high as the window, so that its bar is at the bottom edge even when the page is short. */
export function PhonePage({ children, bar }: { children: ReactNode; bar: ReactNode }) {
  usePageMark('phonePage')
  return (
    <div className={classes.page}>
      <div className={classes.content}>{children}</div>
      {bar}
    </div>
  )
}
