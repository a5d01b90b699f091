import { expect, it } from 'vitest'
import { now } from '../../common/clock'
import { TIME_HOUR } from '../../common/constants'
import { getDayAfter } from '../../common/dates'
import { openOffice } from '../office.fixture'
import { FirstSave } from './FirstSave'
import { Task } from './Task'
import { VisitNurseCollection } from './VisitNurseCollection'

const nurseId = 21
const start = () => getDayAfter(now(), 40).getTime()

async function tasks() {
  const range = { nurseId, startTime: start(), endTime: start() + TIME_HOUR }
  const visits = await new VisitNurseCollection([], range).fetch()
  return visits.map((visit) => visit.get('taskType.taskName'))
}
function make(taskName: string) {
  const times = { plannedStartTime: start(), plannedEndTime: start() + TIME_HOUR }
  return new Task({ nurse_id: nurseId, ...times }).set('taskType.taskName', taskName)
}

it("stores a carer's task once, and takes no other one of that time for it", async () => {
  const office = await openOffice('manager')
  await make('Training').save()
  const first = new FirstSave()
  const save = (task: Task) => first.run(task, () => task.save())

  office.network = () => Promise.reject(new TypeError('Offline'))
  await expect(save(make('Meeting'))).rejects.toThrow('error 0')
  office.network = async ({ method }, go) => {
    const answer = await go()
    if (method === 'POST') throw new TypeError('Answer lost')
    return answer
  }
  await expect(save(make('Meeting'))).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  const stored = await save(make('Meeting'))
  expect(stored.id).toEqual(expect.any(Number))
  expect(await tasks()).toEqual(['Training', 'Meeting'])
})
