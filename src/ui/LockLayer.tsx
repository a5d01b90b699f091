import { MantineThemeProvider, type MantineThemeOverride } from '@mantine/core'
import { useLayoutEffect, type ReactNode } from 'react'
import classes from './LockLayer.module.css'
import { layers } from './theme/layers'

/** What opens from the lock screen lies in its layer too, else it would open below. */
const theme: MantineThemeOverride = {
  components: { Portal: { defaultProps: { target: '#lockLayer' } } },
}

/** Above everything but the toasts: it hides the page with all its dialogs. */
export function LockLayer({ children }: { children: ReactNode }) {
  // Were it found by `:has`, each change of any page would style the whole page anew.
  useLayoutEffect(() => {
    document.body.dataset.locked = ''
    return () => {
      delete document.body.dataset.locked
    }
  }, [])
  return (
    <div id="lockLayer" className={classes.layer} style={{ zIndex: layers.lockScreen }}>
      <MantineThemeProvider theme={theme}>{children}</MantineThemeProvider>
    </div>
  )
}
