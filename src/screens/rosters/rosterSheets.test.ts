import { expect, it } from 'vitest'
import { Client } from '../../model/client/Client'
import { Nurse } from '../../model/user/Nurse'
import { Visit } from '../../model/visit/Visit'
import { isAway, makeSheets } from './rosterSheets'

const carer = (id: number, lastname: string, teamsForNurse: number[]) =>
  new Nurse({ id, lastname, teamsForNurse })
const visit = (id: number, plannedStartTime: number, nurse_id: number, additionalUsers: number[] = []) =>
  new Visit({ id, plannedStartTime, plannedEndTime: plannedStartTime + 10, nurse_id, additionalUsers })

const carers = [carer(1, 'Walsh', [7]), carer(2, 'Byrne', [7, 8]), carer(3, 'Quinn', [8])]
const visits = [visit(11, 300, 1), visit(12, 100, 1, [2]), visit(13, 200, 2)]

it.each([
  ['everybody', { teamId: null, nurseId: null }, ['Byrne 12,13', 'Walsh 12,11']],
  ['a team', { teamId: 8, nurseId: null }, ['Byrne 12,13']],
  ['one carer', { teamId: null, nurseId: 1 }, ['Walsh 12,11']],
  ['one without visits', { teamId: null, nurseId: 3 }, []],
])('makes the sheets of %s, with the visits of a second carer too', (_, asked, sheets) => {
  expect(
    makeSheets(visits, carers, asked).map(
      (sheet) => `${sheet.carer.getFullName()} ${sheet.visits.map(({ id }) => id)}`,
    ),
  ).toEqual(sheets)
})

it.each([
  ['in hospital, no end known', 50, null, true],
  ['back at the moment of the visit', 50, 100, false],
  ['leaves after it', 110, 200, false],
])('says that the client is absent: %s', (_, startTime, endTime, isAbsent) => {
  const client = new Client({
    id: 1,
    interruptions: [{ id: 1, description: '', startTime, endTime, client: 1 }],
  })
  expect(isAway(client, visits[1]!)).toBe(isAbsent)
})
