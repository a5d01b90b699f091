import { Component, type ReactNode } from 'react'
import { t } from '../common/texts'
import { trackError } from '../platform/crashReports'
import { AlertArea } from './AlertArea'
import { RetryButton } from './RetryButton'

interface ScreenBoundaryProps {
  children?: ReactNode
  /** What stands in its place then; without it the words and a button that loads the page again. */
  instead?: ReactNode
}

/** A screen that fails while it draws says so in its place; menus, dialogs and the lock screen go on working. */
export class ScreenBoundary extends Component<ScreenBoundaryProps, { hasFailed: boolean }> {
  override state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  override componentDidCatch(error: unknown) {
    trackError(error)
  }

  override render() {
    const { children, instead } = this.props
    if (!this.state.hasFailed) return children
    if (instead) return instead
    const retry = <RetryButton onClick={() => location.reload()} />
    return <AlertArea button={retry}>{t('general.unexpected error')}</AlertArea>
  }
}
