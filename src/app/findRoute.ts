import { compilePattern } from '../common/navigation/patterns'
import { routes, type Route } from './routes'

const table = routes.flatMap((route) =>
  route.patterns.map((pattern) => ({ route, match: compilePattern(pattern) })),
)

/** The route for an address and a role; undefined if no route matches the address. */
export function findRoute(fragment: string, role: string | null) {
  for (const { route, match } of table) {
    const values = match(fragment)
    if (!values) continue
    const chosen = { ...route, ...route.choose?.(values, role) } as Route
    return { ...chosen, options: chosen.options?.(values) }
  }
  return undefined
}

export type FoundRoute = NonNullable<ReturnType<typeof findRoute>>
