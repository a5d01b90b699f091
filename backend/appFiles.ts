import { readdirSync, readFileSync } from 'node:fs'
import { extname, join } from 'node:path'
import type { FastifyInstance } from 'fastify'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
  '.map': 'application/json',
}

/** Serves the built pages: the office's at `/`, the phone's at `/phone`, and each file of the folder under its name. */
export function serveAppFiles(app: FastifyInstance, folder: string) {
  const serve = (url: string, file: string) =>
    app.get(url, (_request, reply) => {
      // The build names these by their content.
      const lasting = file.startsWith('assets/')
      void reply.header('Cache-Control', lasting ? 'public, max-age=31536000, immutable' : 'no-cache')
      return reply
        .type(types[extname(file)] ?? 'application/octet-stream')
        .send(readFileSync(join(folder, file)))
    })

  const files = readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name).slice(join(folder, '/').length).replaceAll('\\', '/'))
  for (const file of files) serve(`/${file}`, file)
  serve('/', 'index.html')
  serve('/phone', 'phone.html')
}
