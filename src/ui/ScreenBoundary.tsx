import { Component, type ReactNode } from 'react'
import { t } from '../common/texts'
import { trackError } from '../platform/crashReports'
import { AlertArea } from './AlertArea'
import { RetryButton } from './RetryButton'

interface ScreenBoundaryProps {
  children?: ReactNode
  /** Shown in place of a failed screen. By default an error message with a button that reloads the page. */
  instead?: ReactNode
}

/** Replaces a screen that fails to render with an error message; menus, dialogs and the lock screen keep working. */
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
