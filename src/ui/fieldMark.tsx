import { IconAlertTriangleFilled, IconCircleCheckFilled, IconExclamationCircle } from '@tabler/icons-react'
import type { ReactNode } from 'react'
import classes from './fieldMark.module.css'

interface Marks {
  /** Why the value can't be saved. */
  error?: string | null
  /** The value can be saved, but something important is missing. An error takes precedence. */
  warning?: string | null
  ok?: string | null
}

const line = (icon: ReactNode, message: string) => (
  <span className={classes.line}>
    {icon}
    {message}
  </span>
)

/** Marks a form field and explains why below it: `<TextInput label="..." {...fieldMark({ error: errors.email })} />`. */
export function fieldMark({ error, warning, ok }: Marks) {
  if (error) return { error: line(<IconExclamationCircle />, error) }
  if (warning)
    return {
      error: line(<IconAlertTriangleFilled />, warning),
      classNames: { input: classes.warningInput, section: classes.warning, error: classes.warning },
    }
  return ok
    ? {
        success: line(<IconCircleCheckFilled />, ok),
        classNames: { input: classes.okInput, success: classes.ok },
      }
    : {}
}
