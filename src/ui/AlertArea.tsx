import { Alert } from '@mantine/core'
import {
  IconAlertTriangleFilled,
  IconCircleCheckFilled,
  IconExclamationCircle,
  IconInfoCircle,
} from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { t } from '../common/texts'

const looks = {
  error: { color: 'red', icon: <IconExclamationCircle /> },
  warning: { color: 'orange', icon: <IconAlertTriangleFilled /> },
  success: { color: 'green', icon: <IconCircleCheckFilled /> },
  info: { color: 'blue', icon: <IconInfoCircle /> },
}

interface AlertAreaProps {
  kind?: keyof typeof looks
  /** Each entry of a list gets its own line. With empty content the alert doesn't show at all. */
  children?: ReactNode | readonly string[]
  /** A button that can help, such as Retry, shown below the text. */
  button?: ReactNode
}

const isEmpty = (content: unknown) =>
  content == null || content === false || content === '' || (Array.isArray(content) && !content.length)

/** Tells the user in a form, dialog or panel what went wrong, or that it went well. */
export const AlertArea = observer(function AlertArea({ kind = 'error', children, button }: AlertAreaProps) {
  if (isEmpty(children)) return null
  const isUrgent = kind === 'error' || kind === 'warning'
  const lines = Array.isArray(children) && children.every((line) => typeof line === 'string')
  return (
    <Alert {...looks[kind]} role={isUrgent ? 'alert' : 'status'}>
      {kind === 'success' && <strong>{t('general.success')} </strong>}
      {lines ? children.map((line, index) => <div key={index}>{line}</div>) : children}
      {button && <div style={{ marginTop: 'var(--mantine-spacing-sm)' }}>{button}</div>}
    </Alert>
  )
})
