import type { FastifyInstance, FastifyRequest } from 'fastify'

/** A form with a file: its text fields, and the file itself when there is one. */
export interface Upload {
  fields: Record<string, string>
  file?: { name: string; type: string; bytes: Buffer }
}

/** The part `file-data` is the file; all others are text, even if a browser sends them as a blob. */
async function readUpload(request: FastifyRequest, body: Buffer): Promise<Upload> {
  const upload: Upload = { fields: {} }
  const headers = { 'content-type': request.headers['content-type']! }
  const form = await new Response(new Uint8Array(body), { headers }).formData().catch(() => {
    throw Object.assign(new Error('This form cannot be read'), { statusCode: 400 })
  })
  for (const [name, part] of form as unknown as Iterable<[string, string | File]>) {
    if (typeof part === 'string') upload.fields[name] = part
    else if (name !== 'file-data') upload.fields[name] = await part.text()
    else upload.file = { name: part.name, type: part.type, bytes: Buffer.from(await part.arrayBuffer()) }
  }
  return upload
}

export const readUploads = (app: FastifyInstance) =>
  app.addContentTypeParser('multipart/form-data', { parseAs: 'buffer' }, readUpload)
