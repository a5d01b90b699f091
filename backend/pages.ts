import { illegal } from './refusal'

/**
 * A page of a list that begins with its newest entry: page 0 holds the newest ones, the next the older ones. With
 * `fromStart` all pages up to that one come together; without a page the whole list does.
 */
export function pageOf<T>(newestFirst: T[], query: Record<string, string | undefined>): T[] {
  if (query.page === undefined) return newestFirst
  const [page, limit] = [Number(query.page), Number(query.limit ?? 10)]
  if (!Number.isInteger(page) || page < 0 || !Number.isInteger(limit) || limit < 1)
    throw illegal('There is no such page')
  return newestFirst.slice(query.fromStart === 'true' ? 0 : page * limit, (page + 1) * limit)
}
