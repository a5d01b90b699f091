import { runnerImport, type Plugin, type UserConfig } from 'vite'
import type { Text, Texts } from '../src/common/texts/types.ts'
import { codeOf } from './firstBuild.ts'

const isText = (entry: Text | Texts): entry is Text => typeof entry.en === 'string'

/** Finds the keys that the code writes out, and the written beginnings of composed ones: `visits.status${status}`. */
function readBeginnings(texts: Texts, code: string) {
  const groups = Object.keys(texts).join('|')
  return [...new Set(code.match(new RegExp(`(?<=['"\`(])(?:${groups})\\.[^'"\`$\\\\)]*`, 'g')))]
}

function keepNamed(group: Texts, path: string, isNamed: (key: string) => boolean): Texts {
  const kept: Record<string, Text | Texts> = {}
  for (const [word, entry] of Object.entries(group)) {
    const part = isText(entry) ? entry : keepNamed(entry, `${path}${word}.`, isNamed)
    if (isText(entry) ? isNamed(path + word) : Object.keys(part).length) kept[word] = part
  }
  return kept
}

/** Includes only the texts that the page's own screens name. */
export function pageTexts(pages: UserConfig): Plugin {
  return {
    name: 'page-texts',
    apply: 'build',
    load: {
      filter: { id: /\/src\/common\/texts\/texts\.ts$/ },
      async handler(id) {
        const { texts } = (await runnerImport<{ texts: Texts }>(id)).module
        const beginnings = readBeginnings(texts, await codeOf(pages))
        const kept = keepNamed(texts, '', (key) => beginnings.some((beginning) => key.startsWith(beginning)))
        return `export const texts = ${JSON.stringify(kept)}`
      },
    },
  }
}
