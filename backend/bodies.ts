import type { FastifyInstance } from 'fastify'

/** A form's fields. A name that ends with [] holds a list, even if it occurs only once. */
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

/**
 * In bytes. Everybody waits while a body is read. Phones send far less, even for a visit with long notes and hundreds of
 * doses marked offline: a phone would keep a refused save for good, and no carer would hear of it.
 */
const longestJson = 10 * 1024 * 1024
const deepest = 50
const mostFields = 1000

const isNested = (value: unknown): value is object => typeof value === 'object' && value !== null

/** No record has more levels or fields: they would hold up everything that processes it. */
function isRecord(value: object, levels = deepest): boolean {
  const entries: unknown[] = Object.values(value)
  if (!levels || (entries.length > mostFields && !Array.isArray(value))) return false
  return entries.every((entry) => !isNested(entry) || isRecord(entry, levels - 1))
}

/** Reads forms and JSON. An empty JSON body counts as {}. */
export function readBodies(app: FastifyInstance) {
  const parseJson = app.getDefaultJsonParser('error', 'remove')
  app.removeContentTypeParser('application/json')
  const options = { parseAs: 'string' as const, bodyLimit: longestJson }
  app.addContentTypeParser<string>('application/json', options, (request, text, done) => {
    if (!text.length) return done(null, {})
    return parseJson(request, text, (error, value: unknown) => {
      if (error || !isNested(value) || !isRecord(value))
        done(
          Object.assign(new Error('The body is no JSON object or list that can be read'), {
            statusCode: 400,
          }),
        )
      else done(null, value)
    })
  })
  app.addContentTypeParser(
    'application/x-www-form-urlencoded',
    { parseAs: 'string' },
    (_request, text, done) => done(null, readForm(text as string)),
  )
}
