import { expect, test } from 'vitest'
import { openOffice } from '../office.fixture'
import { loadShared } from '../sharedData'
import { fetchMissing } from './fetchMissingPeople'

test('a person missing from a list is requested again after a lost answer, but not after a refusal', async () => {
  const office = await openOffice()
  const carers = await loadShared('nurseCollection')
  const unknown = 99_999
  const countRequests = async () => {
    office.requests.length = 0
    fetchMissing(carers, [unknown, unknown])
    const count = office.requests.length
    // This joins the same request, so both end together.
    if (count) await carers.getOrFetch(unknown).catch(() => undefined)
    return count
  }
  const { network } = office
  office.loseAnswers()
  expect([await countRequests(), await countRequests()]).toEqual([1, 1])
  office.network = network
  expect([await countRequests(), await countRequests()]).toEqual([1, 0])
})
