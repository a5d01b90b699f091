import { afterEach, beforeEach, expect, test } from 'vitest'
import { setClock } from '../../common/clock'
import { Client } from '../../model/client/Client'
import type { ClientRecord } from '../../model/client/ClientRecord'
import { Visit } from '../../model/visit/Visit'
import { getServiceDescriptions } from './getServiceDescriptions'
import { getServiceValue, setServiceValue } from './serviceValues'

beforeEach(() => setClock({ now: () => 5000, setTimeout: () => 0, clearTimeout: () => undefined }))
afterEach(() => setClock())

test('typed text is in the visit at once, even after its values were replaced', () => {
  const visit = new Visit({ id: 5 })
  const empty = { id: null, visitId: 5, serviceElementId: 7, value: '', timestamp: null }
  getServiceValue(visit, 7)
  getServiceValue(visit, 7)
  expect(visit.get('serviceValues')).toEqual([empty])

  setServiceValue(visit, 7, 'Slept')
  visit.reloadServiceValues()
  setServiceValue(visit, 7, 'Slept well')
  expect(visit.get('serviceValues')).toEqual([{ ...empty, value: 'Slept well', timestamp: 5000 }])
})

test("a service shows all of the client's instructions for it", () => {
  const agreed = (service: unknown, description: string | null) => ({
    description,
    clientService: { service },
  })
  const client = new Client({
    services: [agreed(3, 'Sitting'), agreed('3', 'Left arm'), agreed(3, null), agreed(4, 'Weekly')],
    healthServices: [agreed(3, 'Twice')],
    conditions: [{ services: [{ description: 'Call if over 180', clientConditionService: { service: 3 } }] }],
  } as unknown as ClientRecord)
  expect(getServiceDescriptions(client, 3)).toEqual(['Sitting', 'Left arm', 'Twice', 'Call if over 180'])
})
