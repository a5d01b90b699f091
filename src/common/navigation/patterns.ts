/** Decodes a part of an address. What can't be decoded stays as it is. */
function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Removes leading "#" and "/" characters, which make no difference. */
export const cleanFragment = (fragment: string) => fragment.replace(/^[#/]+/, '')

const QUERY = '(?*queryString)'

/**
 * Turns a route pattern into a test. ":name" is one segment, "*name" any run of characters, parentheses are optional,
 * and "(?*queryString)" at the end allows a query. The test returns the captured values in order, or null.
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
    // `parseQueryString` decodes the query piece by piece.
    return values.map((value, place) =>
      value === undefined || (takesQuery && place === values.length - 1) ? value : decode(value),
    )
  }
}

/** Reads "date=5&team=2" as a map. A piece without "=", or with more than one, has a name but no value. */
export function parseQueryString(text?: string): Record<string, string | undefined> {
  const result: Record<string, string | undefined> = {}
  for (const piece of text ? text.split('&') : []) {
    const [name, value, more] = piece.split('=')
    result[decode(name!)] = value === undefined || more !== undefined ? undefined : decode(value)
  }
  return result
}

/** The query of this page's own address ("?a=1&b=x%20y") as a map. @public */
export function getUrlParams() {
  const params: Record<string, string> = {}
  for (const piece of location.search.slice(1).split('&')) {
    const [name, value = ''] = piece.split('=')
    if (name) params[name] = decode(value)
  }
  return params
}
