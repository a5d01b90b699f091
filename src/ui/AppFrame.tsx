import '@fontsource-variable/source-sans-3'
import '@mantine/core/styles.layer.css'
import './theme/page.css'
import { MantineProvider } from '@mantine/core'
import { Notifications } from '@mantine/notifications'
import type { ReactNode } from 'react'
import { vl } from '../common/vl'
import { Modals } from './dialog'
import { layers } from './theme/layers'
import { cssVariables, desktopTheme, phoneTheme } from './theme/theme'

/** The theme, toasts and dialogs that all screens share. */
export function AppFrame({ children }: { children: ReactNode }) {
  return (
    <MantineProvider
      theme={vl.phoneApp ? phoneTheme : desktopTheme}
      cssVariablesResolver={cssVariables}
      forceColorScheme="light"
    >
      <Notifications position="top-center" limit={4} zIndex={layers.toasts} containerWidth={560} />
      {children}
      <Modals />
    </MantineProvider>
  )
}
