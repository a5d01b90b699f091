import { expect, it } from 'vitest'
import { getPropertyIntValue } from '../../common/properties'
import { openOffice } from '../../model/office.fixture'
import { findUnreadable, openProperties } from './PropertyValues'

it('saves only what was changed, and keeps what a colleague has changed meanwhile', async () => {
  const office = await openOffice('super')
  const form = await openProperties()
  form.set('lateWindowAlarm', '25')
  form.set('PSOPPassword', 'hush')
  const colleague = await office.as('admin')
  const set = (name: string, value: string) =>
    colleague('PUT', 'settings/1', { properties: [{ name, type: 'text', value }] })
  await set('visitMaxDistance', '250')

  expect(await form.save()).toBe(true)
  const { properties } = await colleague('GET', 'settings/1')
  const stored = Object.fromEntries(
    (properties as { name: string; value: string }[]).map(({ name, value }) => [name, value]),
  )
  expect(stored).toMatchObject({ lateWindowAlarm: '25', visitMaxDistance: '250' })
  // The change applies here at once, and the browser keeps the password nowhere.
  expect(getPropertyIntValue('lateWindowAlarm')).toBe(25)
  expect(JSON.stringify([form.draft.toJSON(), localStorage.getItem('settings')])).not.toContain('hush')

  form.set('lateWindowAlarm', '30')
  await set('lateWindowAlarm', '10')
  expect([await form.save(), [...form.conflicts.keys()]]).toEqual([false, ['lateWindowAlarm']])
})

it.each([
  ['importantClientFields', '{"person": ["phone"]}', '{"person": null}'],
  ['mobileNotificationVisitStartMomentsMin', '-15, 0', '15 minutes before'],
  ['customLinks', 'Wiki;https://example.org,Hours;#reports/nurse', 'Wiki https://example.org'],
  ['filteredServices', '12,15', 'Cleaning'],
  ['hiddenClientFieldsMobile', 'Diagnosis,contacts', 'Diagnosis, contacts'],
])('%s accepts %j and refuses %j, which could not be read', (name, right, wrong) => {
  const refused = [right, wrong, ''].map((text) => name in findUnreadable({ [name]: text }))
  expect(refused).toEqual([false, true, false])
})

it('saves a property even if another one has long been unreadable', async () => {
  const office = await openOffice('super')
  const properties = [{ name: 'hiddenClientFieldsMobile', type: 'text', value: 'Diagnosis, contacts' }]
  await (
    await office.as('admin')
  )('PUT', 'settings/1', { properties })
  const form = await openProperties()
  form.set('lateWindowAlarm', '25')
  expect(await form.save()).toBe(true)
  form.set('hiddenClientFieldsMobile', 'Diagnosis, services')
  expect([await form.save(), Object.keys(form.problems)]).toEqual([false, ['hiddenClientFieldsMobile']])
})
