import {
  createTheme,
  isOptionsGroup,
  mergeThemeOverrides,
  type ComboboxParsedItem,
  type CSSVariablesResolver,
  type MantineThemeOverride,
  type OptionsFilter,
} from '@mantine/core'
import type { MouseEvent } from 'react'
import { holdsWords } from '../../common/search'
import { layers } from './layers'
import data from './theme.json'
import { typedChoice } from './typedChoice'

const dropdown = { defaultProps: { zIndex: layers.dropdowns } }

/** Choices are found in the same way as in every other search. */
const filter: OptionsFilter = ({ options, search }) => {
  const isFound = holdsWords(search)
  return options.flatMap<ComboboxParsedItem>((option) => {
    if (!isOptionsGroup(option)) return isFound(option.label) ? [option] : []
    const items = option.items.filter(({ label }) => isFound(label))
    return items.length ? [{ ...option, items }] : []
  })
}
// A list that opens on focus would cover the fields of a dialog that has just opened.
const choices = { defaultProps: { filter, openOnFocus: false } }
const found = { defaultProps: { ...choices.defaultProps, ...typedChoice } }

/** After a click, typing replaces what was chosen, as it does after the Tab key. */
function selectText({ currentTarget }: MouseEvent<HTMLInputElement>) {
  if (!currentTarget.readOnly) currentTarget.select()
}

const shared = createTheme({
  components: {
    Popover: dropdown,
    // The focus starts on the first entry.
    Menu: { defaultProps: { withInitialFocusPlaceholder: false } },
    Tooltip: dropdown,
    Select: { defaultProps: { ...found.defaultProps, onClick: selectText } },
    MultiSelect: found,
    TagsInput: choices,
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
