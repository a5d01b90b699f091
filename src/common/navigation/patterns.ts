/** Decodes a piece of an address; what can't be decoded is taken as written. */
function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** A fragment is the same with or without a leading "#" or "/". */
export const cleanFragment = (fragment: string) => fragment.replace(/^[#/]+/, '')

const QUERY = '(?*queryString)'

/**
 * Turns a route pattern into a test: ":name" is one segment, "*name" any run of characters, parentheses are optional,
 * and "(?*queryString)" at the end lets a query follow. The answer holds the captured values in order, or null.
 */
export function compilePattern(pattern: string) {
  const takesQuery = pattern.endsWith(QUERY)
  const source = pattern
    .slice(0, takesQuery ? -QUERY.length : undefined)
    .replace(/[-{}[\]+?.,\\^$|#\s]/g, '\\$&')
    .replace(/\((.*?)\)/g, '(?:$1)?')
    .replace(/:\w+/g, '([^/?]+)')
    .replace(/\*\w+/g, '([^?]*?)')
  const test = new RegExp(`^${source}${takesQuery ? '(?:\\?([\\s\\S]*))?' : ''}$`)
  return (fragment: string): (string | undefined)[] | null => {
    const found = test.exec(fragment)
    if (!found) return null
    const values = found.slice(1)
    // The query is decoded piece by piece when it is parsed.
    return values.map((value, place) =>
      value === undefined || (takesQuery && place === values.length - 1) ? value : decode(value),
    )
  }
}

/** "date=5&team=2" as a map. A piece without "=", or with more than one, has a name and no value. */
export function parseQueryString(text?: string): Record<string, string | undefined> {
  const result: Record<string, string | undefined> = {}
  for (const piece of text ? text.split('&') : []) {
    const [name, value, more] = piece.split('=')
    result[decode(name!)] = value === undefined || more !== undefined ? undefined : decode(value)
  }
  return result
}
