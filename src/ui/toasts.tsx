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

/** Answers the toast's id, by which it can be closed. */
function show(kind: keyof typeof looks, message: ReactNode) {
  return notifications.show({
    ...looks[kind],
    // What shows already, or waits for its turn, is not shown twice.
    id: typeof message === 'string' ? idOf(kind, message) : undefined,
    message,
    className: `${classes.toast} ${classes[kind]} doNotPrint`,
    role: kind === 'success' ? 'status' : 'alert',
    closeButtonProps: { 'aria-label': t('functions.hide').toLowerCase() },
  })
}

/** Stays until it is hidden. */
export const showError = (message: ReactNode) => show('error', message)
/** Stays until it is hidden. */
export const showWarning = (message: ReactNode) => show('warning', message)
/** To be called when it is no longer true. */
export const hideWarning = (message: string) => notifications.hide(idOf('warning', message))
/** Goes by itself after a few seconds. */
export const showSuccess = (message: ReactNode) => show('success', message)

/** Closes every toast and drops those that wait. */
export function clearAll() {
  notifications.clean()
}

/** What only those who look for faults want to see. */
vent.on('debug:error', showError)
