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

const deepest = 50

/** No record has so many levels; reading one without end would break whatever works through it later. */
function isTooDeep(value: unknown) {
  let level = [value]
  for (let depth = 0; level.length; depth++) {
    if (depth > deepest) return true
    level = level.flatMap((entry) => Object.values(entry as object).filter(isNested))
  }
  return false
}
const isNested = (value: unknown) => typeof value === 'object' && value !== null

/** Reads JSON, where an empty body stands for {}, and forms. */
export function readBodies(app: FastifyInstance) {
  const parseJson = app.getDefaultJsonParser('error', 'remove')
  app.removeContentTypeParser('application/json')
  app.addContentTypeParser('application/json', { parseAs: 'string' }, (request, text, done) => {
    if (!text.length) return done(null, {})
    return parseJson(request, text as string, (error, value: unknown) => {
      if (error || !isNested(value) || isTooDeep(value))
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
