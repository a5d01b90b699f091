import { build, type Plugin, type Rolldown, type UserConfig } from 'vite'

/** The widget set names its classes by codes, which stand in the script of each widget in use. */
const widgetClasses = /\bm_[0-9a-f]+/g
const classesIn = (text: string): string[] => text.match(widgetClasses) ?? []

/** The classes of all widgets that the app draws, by a first build that writes nothing. */
async function findUsedClasses(pages: UserConfig) {
  const options = { ...pages.build, write: false, minify: false }
  const result = await build({ ...pages, configFile: false, logLevel: 'silent', build: options })
  const files = (result as Rolldown.RolldownOutput).output
  return new Set(files.flatMap((file) => (file.type === 'chunk' ? classesIn(file.code) : [])))
}

/** Leaves the styles of widgets that the app never draws out of its style sheets: they are two thirds of them. */
export function widgetStyles(pages: UserConfig): Plugin {
  let used = new Set<string>()
  const isUsed = (selector: string) => classesIn(selector).every((name) => used.has(name))
  const dropUnused = {
    postcssPlugin: 'widget-styles',
    Rule(rule: { selectors: string[]; remove(): void }) {
      if (!rule.selectors.some(isUsed)) rule.remove()
    },
  }
  return {
    name: 'widget-styles',
    apply: 'build',
    config: () => ({ css: { postcss: { plugins: [dropUnused] } } }),
    async buildStart() {
      used = await findUsedClasses(pages)
    },
  }
}
