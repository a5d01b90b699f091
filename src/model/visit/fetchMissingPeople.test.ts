import { expect, test } from 'vitest'
import { openOffice } from '../office.fixture'
import { loadShared } from '../sharedData'
import { fetchMissing } from './fetchMissingPeople'

test('who is missing in a list is asked for again after a lost answer, and not after a refusal', async () => {
  const office = await openOffice()
  const carers = await loadShared('nurseCollection')
  const unknown = 99_999
  const countRequests = async () => {
    office.requests.length = 0
    fetchMissing(carers, [unknown, unknown])
    const count = office.requests.length
    // It joins the same request, and so ends with it.
    if (count) await carers.getOrFetch(unknown).catch(() => undefined)
    return count
  }
  const { network } = office
  office.loseAnswers()
  expect([await countRequests(), await countRequests()]).toEqual([1, 1])
  office.network = network
  expect([await countRequests(), await countRequests()]).toEqual([1, 0])
})
