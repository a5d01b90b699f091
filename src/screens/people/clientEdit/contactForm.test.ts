import { expect, it } from 'vitest'
import { Client } from '../../../model/client/Client'
import { openOffice } from '../../../model/office.fixture'
import { contactForm } from './contactForm'

it('stores a new contact once, with what was changed after an answer was lost', async () => {
  const office = await openOffice('manager')
  const client = await new Client({ id: 3 }).fetch()
  const form = contactForm(client)
  form.set('firstnames', 'Una')
  form.set('lastname', 'Walsh')
  office.loseAnswers('POST')
  await expect(form.save()).rejects.toMatchObject({ status: 0 })
  office.network = (_request, go) => go()
  form.set('phonenumbers.phoneMobile', '+353871000001')
  expect(await form.save()).toBe(true)
  expect((await client.fetch()).get('contacts')).toMatchObject([
    { firstnames: 'Una', phonenumbers: { phoneMobile: '+353871000001' } },
  ])
})
