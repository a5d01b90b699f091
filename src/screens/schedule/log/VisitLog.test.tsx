import { MantineProvider, Table } from '@mantine/core'
import { runInAction } from 'mobx'
import { renderToStaticMarkup } from 'react-dom/server'
import { beforeEach, expect, it, vi } from 'vitest'
import { pageEvents, vent } from '../../../common/events'
import { vl } from '../../../common/vl'
import { openOffice } from '../../../model/office.fixture'
import { UserCollection } from '../../../model/user/User'
import type { LogType, VisitLogRecord } from '../../../model/visit/VisitLogRecord'
import { loadLog, VisitHistoryRow } from './VisitLog'

const at = (hours: number, minutes: number) => new Date(2027, 2, 10, hours, minutes).getTime()

beforeEach(() => {
  const users = [
    { id: 17, uuid: 'c', firstnames: 'Maeve', lastname: 'Carrickvane' },
    { id: 3, uuid: 'm', firstnames: 'Gráinne', lastname: 'Ballindrum' },
  ]
  runInAction(() => (vl.userCollection = new UserCollection(users)))
})

/** The row's text. A link has its address in brackets. */
function rowOf(entry: Partial<VisitLogRecord>) {
  const log: VisitLogRecord = { id: 1, type: 'VISIT_EDIT', updatedAt: at(8, 0), authorId: 'm', ...entry }
  const html = renderToStaticMarkup(
    <MantineProvider>
      <Table>
        <VisitHistoryRow log={log} />
      </Table>
    </MantineProvider>,
  )
  const row = html.slice(html.indexOf('<tr'))
  return row
    .replace(/<a [^>]*href="([^"]*)"[^>]*>/g, '[$1] ')
    .replaceAll('</td><td', '</td>|<td')
    .replace(/<[^>]*>/g, '')
}

it.each<[Partial<VisitLogRecord>, string]>([
  [{}, 'Ballindrum Gráinne|Made modifications to visit.'],
  [{ authorId: 'gone', type: 'VISIT_CANCELLED' }, 'N/A|Cancelled visit.'],
  [
    { type: 'VISIT_ASSIGN', data: { nurse_id: 17, plannedStartTime: at(9, 5) } },
    'Ballindrum Gráinne|Assigned to [#people/carers/17] Carrickvane Maeve, start time: 09:05',
  ],
  [
    { type: 'VISIT_ASSIGN', data: { nurse_id: 99, plannedStartTime: null } },
    'Ballindrum Gráinne|Assigned to [#people/carers/99] N/A, start time: ',
  ],
  [{ type: 'SOMETHING_NEW' as LogType }, 'Ballindrum Gráinne|'],
])('tells who did what: %o', (entry, text) => {
  expect(rowOf(entry).split('|').slice(1).join('|')).toBe(text)
})

it.each([401, 403])('a refusal with %i is told by the log alone, and signs nobody out', async (status) => {
  const office = await openOffice('manager')
  office.network = () => Promise.resolve(new Response('{}', { status }))
  const heard = vi.fn<() => void>()
  const stops = [pageEvents.on('logout', heard), vent.on('request:forbidden', heard)]
  await expect(loadLog(5)).rejects.toMatchObject({ status })
  expect(heard).not.toHaveBeenCalled()
  for (const stop of stops) stop()
})
