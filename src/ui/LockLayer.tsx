import { MantineThemeProvider, type MantineThemeOverride } from '@mantine/core'
import type { ReactNode } from 'react'
import classes from './LockLayer.module.css'

/** What opens from the lock screen lies in its layer too, else it would open below. */
const theme: MantineThemeOverride = {
  components: { Portal: { defaultProps: { target: '#lockLayer' } } },
}

/** Above everything but the toasts: it hides the page with all its dialogs. */
export const LockLayer = ({ children }: { children: ReactNode }) => (
  <div id="lockLayer" className={classes.layer}>
    <MantineThemeProvider theme={theme}>{children}</MantineThemeProvider>
  </div>
)
