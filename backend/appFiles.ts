import { readdirSync, readFileSync } from 'node:fs'
import { extname, join } from 'node:path'
import { brotliCompressSync, constants, gzipSync } from 'node:zlib'
import type { FastifyInstance } from 'fastify'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
  '.map': 'application/json',
}

const isText = (type: string) => /text|json|svg/.test(type)

/** Compressed, the app is a quarter of the size: phones have slow connections. */
const packers: Record<string, (content: Buffer) => Buffer> = {
  br: (content) => brotliCompressSync(content, { params: { [constants.BROTLI_PARAM_QUALITY]: 8 } }),
  gzip: (content) => gzipSync(content),
}

/** Serves the built pages: the office's at `/`, the phone's at `/phone`, and each file of the folder under its name. */
export function serveAppFiles(app: FastifyInstance, folder: string) {
  const packed = new Map<string, Buffer>()
  const serve = (url: string, file: string) =>
    app.get(url, (request, reply) => {
      // The build names these files after their content.
      const lasting = file.startsWith('assets/')
      void reply.header('Cache-Control', lasting ? 'public, max-age=31536000, immutable' : 'no-cache')
      const type = types[extname(file)] ?? 'application/octet-stream'
      void reply.type(type)
      // Otherwise another site could show the page under a button of its own, and its users would press ours.
      if (file.endsWith('.html')) void reply.header('Content-Security-Policy', "frame-ancestors 'self'")
      const accepted = String(request.headers['accept-encoding'] ?? '').split(/[\s,;]+/)
      const encoding = isText(type) && Object.keys(packers).find((name) => accepted.includes(name))
      if (!encoding) return reply.send(readFileSync(join(folder, file)))
      const key = `${encoding} ${file}`
      if (!packed.has(key)) packed.set(key, packers[encoding]!(readFileSync(join(folder, file))))
      return reply.headers({ 'Content-Encoding': encoding, Vary: 'Accept-Encoding' }).send(packed.get(key))
    })

  const files = readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name).slice(join(folder, '/').length).replaceAll('\\', '/'))
  for (const file of files) serve(`/${file}`, file)
  serve('/', 'index.html')
  serve('/phone', 'phone.html')
}
