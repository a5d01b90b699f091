import { Component, type ReactNode } from 'react'
import { t } from '../common/texts'
import { trackError } from '../platform/crashReports'
import { AlertArea } from '../ui/AlertArea'
import { RetryButton } from '../ui/RetryButton'

/** A screen that fails while it draws says so in its place; menus, dialogs and the lock screen go on working. */
export class ScreenBoundary extends Component<{ children?: ReactNode }, { hasFailed: boolean }> {
  override state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  override componentDidCatch(error: unknown) {
    trackError(error)
  }

  override render() {
    if (!this.state.hasFailed) return this.props.children
    const retry = <RetryButton onClick={() => location.reload()} />
    return <AlertArea button={retry}>{t('general.unexpected error')}</AlertArea>
  }
}
