import { afterEach, expect, test, vi } from 'vitest'
import { vl } from '../../common/vl'
import { openOffice } from '../../model/office.fixture'
import { getProfileFields, keepOwnFields, loadProfile } from './ownProfile'

afterEach(() => vi.unstubAllGlobals())

test('a carer saves what the profile shows, and keeps what the office has changed', async () => {
  const office = await openOffice('carer7', { demoPin: 'Sampla-7391' })
  // Only the office sees this field, so the carer could never fill it in.
  const settings = vl.settings()
  const [car] = settings.get('nurseCustom1Model')
  settings.set('nurseCustom1Model', [car!, { ...car!, key: 'locker', uiPlacement: 'office' }])
  expect(getProfileFields().map(({ key }) => key)).toEqual(['car'])

  const form = await loadProfile()
  expect(await form.save()).toBe(false)
  form.set('custom1.car.c1' as never, '191-G-1234' as never)
  const manager = await office.as('manager')
  const address = `nurses/${vl.user.id}`
  const carer = await manager('GET', address)
  await manager('PUT', address, { ...carer, email: 'siobhan@example.org' })
  expect(await form.save()).toBe(true)
  expect(await manager('GET', address)).toMatchObject({
    email: 'siobhan@example.org',
    custom1: { car: { key: 'car', c1: '191-G-1234' } },
  })

  keepOwnFields(form.record.get('custom1'))
  const stored = JSON.parse(localStorage.getItem('user')!) as { custom1: { car: { c1: string } } }
  expect([stored.custom1.car.c1, vl.user.get('custom1.car.c1')]).toEqual(['191-G-1234', '191-G-1234'])
})
