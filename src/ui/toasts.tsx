import '@mantine/notifications/styles.layer.css'
import { notifications } from '@mantine/notifications'
import { IconAlertTriangleFilled, IconCircleCheckFilled, IconExclamationCircle } from '@tabler/icons-react'
import type { ReactNode } from 'react'
import { vent } from '../common/events'
import { t } from '../common/texts'
import classes from './toasts.module.css'

const looks = {
  error: { icon: <IconExclamationCircle />, autoClose: false as const },
  warning: { icon: <IconAlertTriangleFilled />, autoClose: false as const },
  success: { icon: <IconCircleCheckFilled />, autoClose: 5000 },
}

const idOf = (kind: keyof typeof looks, message: string) => `${kind}:${message}`

/** Returns the toast's id, which closes it. */
function show(kind: keyof typeof looks, message: ReactNode) {
  return notifications.show({
    ...looks[kind],
    // Don't show a message twice that is already on the screen or waiting.
    id: typeof message === 'string' ? idOf(kind, message) : undefined,
    message,
    className: `${classes.toast} ${classes[kind]} doNotPrint`,
    role: kind === 'success' ? 'status' : 'alert',
    closeButtonProps: { 'aria-label': t('functions.hide').toLowerCase() },
  })
}

/** Stays until the user closes it. */
export const showError = (message: ReactNode) => show('error', message)
/** Tells a user who has gone on to something else why a save has failed. */
export const showLateFailure = (reasons: readonly string[]) =>
  showError([t('general.save failed'), ...reasons].join(' '))
/** Stays until the user closes it, or `hideWarning` does. */
export const showWarning = (message: ReactNode) => show('warning', message)
/** Call this when the warning no longer applies. */
export const hideWarning = (message: string) => notifications.hide(idOf('warning', message))
/** Disappears after a few seconds. */
export const showSuccess = (message: ReactNode) => show('success', message)

/** Closes all toasts and drops those that are waiting. */
export function clearAll() {
  notifications.clean()
}

/** Errors that only matter when debugging. */
vent.on('debug:error', showError)
