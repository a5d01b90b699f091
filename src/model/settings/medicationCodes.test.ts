import { afterEach, expect, test, vi } from 'vitest'
import { vl } from '../../common/vl'
import { MedicationAdministrationCodesCollection } from './medicationCodes'

afterEach(() => vi.unstubAllGlobals())

test('the reasons are available after a restart without network', async () => {
  const device = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => device.get(key) ?? null,
    setItem: (key: string, value: string) => device.set(key, value),
  })
  vi.stubGlobal('location', { origin: 'http://home' })
  Object.assign(vl, { phoneApp: true })
  const answer = vi.fn<() => Promise<Response>>(async () => Response.json([{ id: 2, description: 'Asleep' }]))
  vi.stubGlobal('fetch', answer)
  await new MedicationAdministrationCodesCollection().fetchIfRequired()

  answer.mockRejectedValue(new TypeError('Failed to fetch'))
  const restarted = new MedicationAdministrationCodesCollection()
  expect(restarted.get(2)?.getDescription()).toBe('Asleep')
  await restarted.fetchIfRequired()
})
