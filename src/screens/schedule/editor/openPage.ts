import { getDateFromModelDateString } from '../../../common/dates'
import { parseQueryString } from '../../../common/navigation/patterns'

/** Which client and which day a page is about, as far as its address tells: a client's page, a calendar or a board. */
export function readOpenPage(address: string) {
  const [page = '', query] = address.split('?')
  const [, client] = /^(?:people\/)?clients\/(\d+)(?:\/|$)/.exec(page) ?? []
  const hasDay = page === 'visits' || page.endsWith('/calendar')
  const day = hasDay ? getDateFromModelDateString(parseQueryString(query).date) : null
  return { clientId: client ? Number(client) : null, day: day && Number.isFinite(day.getTime()) ? day : null }
}
