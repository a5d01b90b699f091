import { illegal } from './refusal'

/**
 * One page of a list that is sorted newest first: page 0 holds the newest entries. With `fromStart` it includes all pages
 * before it; without a page it is the whole list.
 */
export function pageOf<T>(newestFirst: T[], query: Record<string, string | undefined>): T[] {
  if (query.page === undefined) return newestFirst
  const [page, limit] = [Number(query.page), Number(query.limit ?? 10)]
  if (!Number.isInteger(page) || page < 0 || !Number.isInteger(limit) || limit < 1)
    throw illegal('There is no such page')
  return newestFirst.slice(query.fromStart === 'true' ? 0 : page * limit, (page + 1) * limit)
}
