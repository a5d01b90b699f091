import { expect, test } from 'vitest'
import { getDateStart } from '../../common/dates'
import { fillPlaces, openText } from '../../common/texts'
import type { NotificationRecord } from '../../model/notification/NotificationRecord'
import { getNotificationText, type Names } from './notificationText'

const start = getDateStart(0).getTime() + 8 * 3_600_000
const visit = { id: 5, plannedStartTime: start, plannedEndTime: start + 3_600_000, status: 'NOT_STARTED' }
const names: Names = { carer: 'Carrickvane Maeve', client: 'Ballyvara Kathleen' }

function read(notification: object, known: Names = names) {
  const record = { relatesToVisit: visit, note: null, noteDesc: null, revision: {}, ...notification }
  const { text, plain, values } = getNotificationText(record as NotificationRecord, known)
  return plain ?? fillPlaces(openText(text!), values).replace(/<.+?>/g, '')
}

test.each([
  [{ type: 'VISIT_LATE' }, /^Carrickvane Maeve is late to visit .* 08:00 - 09:00 at Ballyvara Kathleen$/],
  [{ type: 'VISIT_NOTE' }, /notified about visit/],
  [{ type: 'VISIT_NOTE', relatesToVisit: { ...visit, status: 'CANCELLED' } }, /cancelled visit/],
  [
    { type: 'VISIT_NOTE', note: 'CLIENT_NOT_PRESENT', noteDesc: 'Rang twice' },
    /tried to cancel visit .* \(Client not present: Rang twice\), .* The visit has not been cancelled\./,
  ],
  [
    {
      type: 'VISIT_NOTE',
      note: 'HOURS_NOT_COUNTED',
      noteDesc: `{"startTime":${start},"endTime":${start + 1_800_000}}`,
    },
    /reported .* 08:00 - 08:30 on visit .* These hours are not counted\./,
  ],
  [{ type: 'VISIT_NOTE', note: 'The client was tired' }, /notified about visit/],
  [{ type: 'SERVICE_ENDING' }, /due to end in one month/],
  [{ type: 'EFFICA_NOTIFICATION', note: 'A', noteDesc: 'b'.repeat(300) }, /^A; b{250}$/],
  [{ type: 'EMERGENCY_MESSAGE', noteDesc: '{"latitude":0,"longitude":0}' }, /\(-, -\)/],
  [{ type: 'EMERGENCY_MESSAGE', noteDesc: '{"latitude":53.1,"longitude":0}' }, /\(53.1, 0\)/],
  [{ type: 'EMERGENCY_MESSAGE', noteDesc: 'broken' }, /sent emergency message at -\./],
])('%o', (notification, text) => {
  expect(read(notification)).toMatch(text)
})

test('gives the day on which a service ends, if known, instead of the usual notice', () => {
  const serviceEnd = new Date(2027, 0, 14).getTime()
  expect(read({ type: 'SERVICE_ENDING' }, { ...names, serviceEnd })).toMatch(/due to end on 14 Jan 2027\.$/)
})

test('shows dashes without links for people who are unknown', () => {
  expect(read({ type: 'ADD_NOTE' }, {})).toBe('- created a note about -')
  const { links } = getNotificationText({ type: 'ADD_NOTE' } as NotificationRecord, {})
  expect(links).toMatchObject({ carer: undefined, client: undefined })
})
