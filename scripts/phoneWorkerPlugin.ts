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
  /** Of a file that is no script. */
  source?: string | Uint8Array
  viteMetadata?: { importedCss: Set<string>; importedAssets: Set<string> }
}

/**
 * Writes the phone page's service worker with the list of all files that the phone may ever need, screens that were
 * not opened yet included.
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
      // Fonts and the icon are named by style sheets and the page alone.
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
