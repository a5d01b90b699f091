import { expect, test } from 'vitest'
import { RequestError } from '../../common/http'
import { parseVisitsForDelete, parseVisitsForRelease, parseVisitsForSave } from './visitAnswers'

const refusal = (status: number, body: unknown) =>
  new RequestError('error', { status, url: 'visits', responseText: JSON.stringify(body) })

const visit = (id: number, plannedStartTime: number) => ({ id, plannedStartTime })

test('the visits of a series keep the order of the answer, whatever their times', () => {
  const answer = refusal(409, {
    modifiedVisits: [visit(1, 300), visit(2, 200)],
    allocatedVisits: [visit(3, 100)],
  })
  expect(parseVisitsForSave(answer).map(({ id }) => id)).toEqual([1, 2])
  expect(parseVisitsForDelete(answer).map(({ id }) => id)).toEqual([1, 2, 3])
})

test('some back ends send null when no visit of the series is affected', () => {
  const answer = refusal(409, { modifiedVisits: null, allocatedVisits: null })
  expect([...parseVisitsForSave(answer), ...parseVisitsForDelete(answer)]).toEqual([])
})

test('the visits that an absence would release are sorted by their start', () => {
  const answer = refusal(400, {
    errors: { 2002: 'Visits already assigned' },
    data: [visit(1, 300), visit(2, 200)].map((one) => JSON.stringify(one)),
  })
  expect(parseVisitsForRelease(answer).map(({ id }) => id)).toEqual([2, 1])
})
