import { expect, it } from 'vitest'
import { ServiceCollection } from './service/ServiceCollection'

it('no longer offers a deleted entry, but still finds it for records that use it', () => {
  const services = new ServiceCollection()
  services.set([
    { id: 1, nameEN: 'Washing' },
    { id: 2, nameEN: 'Sauna', removed: true },
  ])
  expect([services.map(({ id }) => id), services.get(2)?.getLocalizedName()]).toEqual([[1], 'Sauna'])
  services.set([{ id: 1, nameEN: 'Washing', removed: true }])
  expect([services.length, services.get(1)?.getLocalizedName(), services.get(2)]).toEqual([
    0,
    'Washing',
    undefined,
  ])
})
