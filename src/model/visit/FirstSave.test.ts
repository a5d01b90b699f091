import { expect, it } from 'vitest'
import { now } from '../../common/clock'
import { TIME_HOUR } from '../../common/constants'
import { getDayAfter } from '../../common/dates'
import { openOffice } from '../office.fixture'
import { FirstSave } from './FirstSave'
import { Visit } from './Visit'
import { VisitClientCollectionV2 } from './VisitClientCollectionV2'

const clientId = 9
const start = () => getDayAfter(now(), 40).getTime()

async function visits() {
  const range = { clientId, startTime: start(), endTime: start() + 1 }
  const list = await new VisitClientCollectionV2([], range).fetch()
  return list.map((visit) => visit.getDescription())
}
function make(description: string) {
  return new Visit({ client_id: clientId, description }).set({
    'recurrenceInfo.slotStartTime': start(),
    'recurrenceInfo.slotEndTime': start() + TIME_HOUR,
  })
}
const send = (visit: Visit) => visit.save(null, { useVersion2: true })

it("stores a client's visit once, and takes no other one of that time for it", async () => {
  const office = await openOffice('manager')
  await send(make('Wash'))
  const first = new FirstSave()
  const save = (visit: Visit) => first.run(visit, () => send(visit))

  office.network = () => Promise.reject(new TypeError('Offline'))
  await expect(save(make('Lunch'))).rejects.toThrow('error 0')
  office.loseAnswers('POST')
  await expect(save(make('Lunch'))).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  const stored = await save(make('Lunch'))
  expect(stored.id).toEqual(expect.any(Number))
  expect(await visits()).toEqual(['Wash', 'Lunch'])
})
