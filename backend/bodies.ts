import type { FastifyInstance } from 'fastify'

/** A form's fields; a name that ends with [] holds a list, however often it comes. */
function readForm(text: string) {
  const fields: Record<string, string | string[]> = Object.create(null)
  for (const [name, value] of new URLSearchParams(text)) {
    const known = fields[name]
    if (!name.endsWith('[]')) fields[name] = value
    else if (Array.isArray(known)) known.push(value)
    else fields[name] = [value]
  }
  return fields
}

/** Reads JSON, where an empty body stands for {}, and forms. */
export function readBodies(app: FastifyInstance) {
  const parseJson = app.getDefaultJsonParser('error', 'remove')
  app.removeContentTypeParser('application/json')
  app.addContentTypeParser('application/json', { parseAs: 'string' }, (request, text, done) => {
    if (!text.length) return done(null, {})
    return parseJson(request, text as string, (error, value: unknown) => {
      if (error || typeof value !== 'object' || value === null)
        done(Object.assign(new Error('The body is no JSON object or list'), { statusCode: 400 }))
      else done(null, value)
    })
  })
  app.addContentTypeParser(
    'application/x-www-form-urlencoded',
    { parseAs: 'string' },
    (_request, text, done) => done(null, readForm(text as string)),
  )
}
