import {
  createTheme,
  mergeThemeOverrides,
  type CSSVariablesResolver,
  type MantineThemeOverride,
} from '@mantine/core'
import data from './theme.json'

/** What opens from a field or button lies above the dialogs (from 30,000 up) and below the lock screen (40,000). */
const layers = createTheme({
  components: {
    Popover: { defaultProps: { zIndex: 39_000 } },
    Tooltip: { defaultProps: { zIndex: 39_000 } },
  },
})

export const desktopTheme = mergeThemeOverrides(
  createTheme(data.base as unknown as MantineThemeOverride),
  layers,
)

/** The carer's screens: the same look with bigger text and controls. */
export const phoneTheme = mergeThemeOverrides(
  desktopTheme,
  createTheme(data.phone as unknown as MantineThemeOverride),
)

/** Puts the colours with a meaning at the style sheets' disposal: `other.row.ok` becomes `--vl-row-ok`. */
export const cssVariables: CSSVariablesResolver = (theme) => {
  const variables: Record<string, string> = {}
  const walk = (name: string, value: unknown) => {
    if (typeof value === 'string') variables[name] = value
    else for (const [key, inner] of Object.entries(value as object)) walk(`${name}-${key}`, inner)
  }
  walk('--vl', theme.other)
  const light: Record<string, string> = {
    '--mantine-color-default-border': (theme.other as { lineStrong: string }).lineStrong,
  }
  for (const color of Object.keys(theme.colors)) {
    light[`--mantine-color-${color}-light-color`] = `var(--mantine-color-${color}-7)`
  }
  return { variables, light, dark: {} }
}
