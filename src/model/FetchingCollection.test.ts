import { beforeEach, expect, test, vi } from 'vitest'
import { ComplianceCollection } from './user/ComplianceCollection'

const fetch = vi.fn<(url: string) => Promise<Response>>()

beforeEach(() => {
  fetch.mockReset()
  fetch.mockImplementation(async (url) => {
    const id = Number(url.split('/').at(-1))
    return new Response(JSON.stringify({ id, name: `Certification ${id}` }), {
      status: id === 404 ? 404 : 200,
    })
  })
  vi.stubGlobal('fetch', fetch)
})

test('fetches only missing records, each once for all callers, and returns them in the order of the ids', async () => {
  const list = new ComplianceCollection([{ id: 1, name: 'First aid' }])
  const [found] = await Promise.all([list.getOrFetchInIds([3, 1, 2]), list.getOrFetch('3')])
  expect(found.map((one) => one.getName())).toEqual(['Certification 3', 'First aid', 'Certification 2'])
  expect(fetch).toHaveBeenCalledTimes(2)
  expect(list.length).toBe(3)
})

test('a record that can’t be loaded fails the whole call, and the next call tries again', async () => {
  const list = new ComplianceCollection()
  await expect(list.getOrFetchInIds([1, 404])).rejects.toMatchObject({ status: 404 })
  await expect(list.getOrFetch(404)).rejects.toMatchObject({ status: 404 })
  expect(fetch).toHaveBeenCalledTimes(3)
})
