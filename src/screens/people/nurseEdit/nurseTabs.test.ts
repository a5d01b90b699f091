import { expect, test } from 'vitest'
import { Nurse } from '../../../model/user/Nurse'
import { Form } from '../../../ui/form'
import type { AddressPlace } from '../../../ui/form/address'
import { findField } from '../../../ui/form/editor/fields'
import { nurseTabs } from './nurseTabs'

test('what keeps a carer from being saved is in sight, also after the new PIN was taken back', () => {
  const form = new Form(
    new Nurse({ id: 21, username: 'carer1', firstnames: 'Maeve', lastname: 'Carrickvane' }),
  )
  const place = { at: (name: string) => `homeAddress.${name}` } as AddressPlace
  const shown = () => findField(nurseTabs(form, place), 'sendSMS') !== undefined
  const before = shown()
  form.set('password', '8642')
  form.set('sendSMS', true)
  form.set('password', '')
  expect([before, shown()]).toEqual([false, true])
  form.set('sendSMS', false)
  expect(shown()).toBe(false)
})
