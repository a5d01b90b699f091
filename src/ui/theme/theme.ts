import {
  createTheme,
  mergeThemeOverrides,
  type CSSVariablesResolver,
  type MantineThemeOverride,
} from '@mantine/core'
import { layers } from './layers'
import data from './theme.json'

const dropdown = { defaultProps: { zIndex: layers.dropdowns } }

const shared = createTheme({
  components: {
    Popover: dropdown,
    // The focus starts on the first entry.
    Menu: { defaultProps: { withInitialFocusPlaceholder: false } },
    Tooltip: dropdown,
    // Tab takes the entry that the arrow keys have reached.
    Select: { defaultProps: { autoSelectOnBlur: true } },
    // This field has no list, but an open one would take the first Escape.
    TagsInput: { defaultProps: { openOnFocus: false } },
  },
})

export const desktopTheme = mergeThemeOverrides(
  createTheme(data.base as unknown as MantineThemeOverride),
  shared,
)

/** The theme of the phone app: the same look with bigger text and controls. */
export const phoneTheme = mergeThemeOverrides(desktopTheme, createTheme(data.phone))

/** Makes colours with a meaning available to style sheets: `other.row.ok` becomes `--vl-row-ok`. */
export const cssVariables: CSSVariablesResolver = (theme) => {
  const variables: Record<string, string> = {}
  const walk = (name: string, value: unknown) => {
    if (typeof value === 'string') variables[name] = value
    else for (const [key, inner] of Object.entries(value as object)) walk(`${name}-${key}`, inner)
  }
  walk('--vl', theme.other)
  const light: Record<string, string> = {
    '--mantine-color-default-border': 'var(--vl-lineStrong)',
    '--mantine-color-dimmed': 'var(--vl-dimmed)',
  }
  for (const color of Object.keys(theme.colors)) {
    light[`--mantine-color-${color}-light-color`] = `var(--mantine-color-${color}-7)`
  }
  return { variables, light, dark: {} }
}
