import type { Plugin, UserConfig } from 'vite'
import { codeOf } from './firstBuild.ts'

/** The widget set's class names are codes, which the script of each widget in use contains. */
const widgetClasses = /\bm_[0-9a-f]+/g
const classesIn = (text: string): string[] => text.match(widgetClasses) ?? []

/** Removes the styles of widgets that the app never uses, which make up two thirds of the style sheets. */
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
      used = new Set(classesIn(await codeOf(pages)))
    },
  }
}
