import { beforeEach, expect, it, vi } from 'vitest'
import { vl } from '../../common/vl'
import { FormOfService } from '../../model/settings/FormOfService'
import { openOffice } from '../../model/office.fixture'
import { readSettings } from '../../model/settings/storedSettings'
import { removeInvoiceContact, saveInvoiceContact } from './invoiceContacts'
import { OwnField, readOwnFields, saveOwnField } from './ownFields'

let office: Awaited<ReturnType<typeof openOffice>>
beforeEach(async () => void (office = await openOffice('admin')))

const labels = { c1: '', c2: '', c3: '', t1: '' }
/** Lists within the settings: how to add an entry, and how to read the names. */
const lists: [string, add: (name: string) => Promise<unknown>, names: () => Promise<string[]>][] = [
  [
    'invoice contact',
    (nameEN) => saveInvoiceContact(new FormOfService({ identifier: '', nameEN, nameFI: '', removed: false })),
    async () => (await readSettings()).activeFormsOfService.map((one) => one.getLocalizedName()),
  ],
  [
    'own field',
    (c1) => saveOwnField('clientCustom1Model', new OwnField({ en: { ...labels, c1 } })),
    async () => readOwnFields((await readSettings()).get('clientCustom1Model')).map((one) => one.getName()),
  ],
]

it.each(lists)('keeps an %s that a colleague adds at the same moment', async (_kind, add, names) => {
  const before = await names()
  office.network = async ({ method }, go) => {
    if (method === 'PUT') {
      office.network = (_request, goOn) => goOn()
      await add('Theirs')
    }
    return go()
  }
  await add('Mine')
  expect((await names()).filter((name) => !before.includes(name)).toSorted()).toEqual(['Mine', 'Theirs'])
})

it.each(lists)('adds an %s only once if the first answer was lost', async (_kind, add, names) => {
  office.loseAnswers('PUT')
  await expect(add('Mine')).rejects.toMatchObject({ status: 0 })
  office.network = (_request, go) => go()
  await add('Mine')
  expect((await names()).filter((name) => name === 'Mine')).toHaveLength(1)
})

it('still saves if a server on the way changes the ETag', async () => {
  const send = fetch
  vi.stubGlobal('fetch', async (url: string, call: RequestInit) =>
    'If-Match' in call.headers! ? new Response('{}', { status: 412 }) : send(url, call),
  )
  const [listed] = (await readSettings()).activeFormsOfService
  await removeInvoiceContact(listed!)
  const present = (await readSettings()).activeFormsOfService
  expect(present.map(({ id }) => id)).not.toContain(listed!.id)
})

it('deletes an invoice contact but keeps the name that a colleague has given it meanwhile', async () => {
  const [listed] = (await readSettings()).activeFormsOfService
  const renamed = listed!.clone().set({ nameEN: 'Renamed', nameFI: '' })
  await saveInvoiceContact(renamed)
  await removeInvoiceContact(listed!)
  const stored = (await readSettings()).get('formsOfService').find(({ id }) => id === listed!.id)
  expect(stored).toMatchObject({ nameEN: 'Renamed', removed: true })
})

it('keeps the organisation settings when the answer to a change lacks them', async () => {
  office.becomeOwn()
  const { country, visitTypes } = vl.settings().toJSON()
  office.network = async ({ method }, go) => {
    const answer = await go()
    return method === 'PUT' ? Response.json({}) : answer
  }
  const mine = { identifier: '', nameEN: 'Mine', nameFI: '', removed: false }
  await saveInvoiceContact(new FormOfService(mine))
  const formsOfService = expect.arrayContaining([expect.objectContaining(mine)])
  expect(vl.settings().toJSON()).toMatchObject({ country, visitTypes, formsOfService })
})
