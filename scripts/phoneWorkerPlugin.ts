import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

interface Chunk {
  type: string
  fileName: string
  isEntry?: boolean
  name?: string
  imports?: string[]
  dynamicImports?: string[]
  /** Only files that aren't scripts have this. */
  source?: string | Uint8Array
  viteMetadata?: { importedCss: Set<string>; importedAssets: Set<string> }
}

/**
 * Writes the phone page's service worker, with a list of all files that the phone may ever need, also for screens that
 * haven't been opened yet.
 */
export function phoneWorker(): Plugin {
  return {
    name: 'phone-worker',
    apply: 'build',
    enforce: 'post',
    generateBundle(_options, bundle) {
      const chunks = bundle as unknown as Record<string, Chunk>
      const entry = Object.values(chunks).find((chunk) => chunk.isEntry && chunk.name === 'phone')
      if (!entry) return
      const files = new Set<string>()
      const visit = (fileName: string) => {
        const chunk = chunks[fileName]
        if (!chunk || files.has(fileName)) return
        files.add(fileName)
        for (const next of [...(chunk.imports ?? []), ...(chunk.dynamicImports ?? [])]) visit(next)
        for (const css of chunk.viteMetadata?.importedCss ?? []) files.add(css)
        for (const asset of chunk.viteMetadata?.importedAssets ?? []) files.add(asset)
      }
      visit(entry.fileName)
      // Scripts don't name fonts and the icon: only style sheets and the page do.
      for (const fileName of Object.keys(chunks)) if (/\.(woff2|svg)$/.test(fileName)) files.add(fileName)
      const list = [...files].sort()
      const page = Object.values(chunks).find(({ fileName }) => fileName === 'phone.html')
      const version = createHash('sha256')
        .update(list.join())
        .update(page?.source ?? '')
        .digest('hex')
        .slice(0, 12)
      const source = readFileSync('src/app/phoneWorker.js', 'utf8')
        .replace("'BUILD_VERSION'", JSON.stringify(version))
        .replace("['BUILD_FILES']", JSON.stringify(['/phone', ...list.map((file) => `/${file}`)]))
      this.emitFile({ type: 'asset', fileName: 'phoneWorker.js', source })
    },
  }
}
