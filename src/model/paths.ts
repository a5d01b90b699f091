/** Dotted paths into a record's attributes ("cancellation.cancellationReason") and the types of their values. */
type Inner<T> =
  NonNullable<T> extends readonly unknown[] ? never : NonNullable<T> extends object ? NonNullable<T> : never

export type Path<T, Depth extends unknown[] = []> = Depth['length'] extends 5
  ? never
  : {
      [K in keyof T & string]:
        K | ([Inner<T[K]>] extends [never] ? never : `${K}.${Path<Inner<T[K]>, [...Depth, 0]>}`)
    }[keyof T & string]

export type PathValue<T, P extends string> = P extends `${infer Head}.${infer Rest}`
  ? Head extends keyof T
    ? | PathValue<NonNullable<T[Head]>, Rest>
      | (null extends T[Head] ? undefined : undefined extends T[Head] ? undefined : never)
    : unknown
  : P extends keyof T
    ? T[P]
    : unknown

export type PathValues<T> = { [P in Path<T>]?: PathValue<T, P> }

export function readPath(from: unknown, path: string): unknown {
  let value = from
  for (const key of path.split('.')) {
    if (value === null || typeof value !== 'object') return undefined
    value = (value as Record<string, unknown>)[key]
  }
  return value
}

/** A copy with the value at the path changed. Everything outside the path is shared with the original. */
export function writePath(into: unknown, path: string[], value: unknown): unknown {
  if (!path.length) return value
  const [key, ...rest] = path
  const copy: Record<string, unknown> | unknown[] = Array.isArray(into)
    ? [...into]
    : { ...(into as object | null) }
  const branch = copy as Record<string, unknown>
  branch[key!] = writePath(branch[key!], rest, value)
  return copy
}
