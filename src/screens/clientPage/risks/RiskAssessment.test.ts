import { expect, test } from 'vitest'
import { getModelDateString } from '../../../common/dates'
import { setTenantSettings } from '../../../common/tenantSettings.fixture'
import {
  getAssessmentDay,
  getAssessmentMoment,
  newRisk,
  RiskAssessment,
} from '../../../model/client/RiskAssessment'
import { openOffice } from '../../../model/office.fixture'
import { Form } from '../../../ui/form'

const path = 'manager-api/clients/1/risk-assessments'

async function openForm(clientId = 1) {
  const office = await openOffice()
  const form = new Form(await new RiskAssessment({}, { clientId }).fetch())
  return { office, form }
}

const commentsOf = (form: Form<RiskAssessment>) => form.get('risks').map(({ comment }) => comment)

test('a new risk is stored once and keeps what a colleague has written meanwhile', async () => {
  const { office, form } = await openForm()
  const ask = await office.as('admin')
  const add = (riskTypeId: string | null, comment: string) =>
    form.set('risks', [...form.get('risks'), { ...newRisk(), riskTypeId, comment }])

  add(null, 'Walks at night')
  expect(await form.save()).toBe(false)
  form.set(
    'risks',
    form.get('risks').map((risk) => ({ ...risk, riskTypeId: risk.riskTypeId ?? '6' })),
  )

  const [stored] = await ask('GET', path)
  stored.risks[0].comment = 'Rail is mended'
  await ask('PATCH', `${path}/${stored._id}`, stored)
  expect(await form.save()).toBe(true)
  expect(commentsOf(form)).toEqual([
    'Rail is mended',
    'Takes a blood thinner',
    'Stopped last winter',
    'Walks at night',
  ])

  const id = form.get('risks')[3]!.id
  form.set(
    'risks',
    form.get('risks').map((risk) => (risk.id === id ? { ...risk, comment: 'Sleeps well' } : risk)),
  )
  expect(await form.save()).toBe(true)
  const [{ risks }] = await ask('GET', path)
  expect(risks).toHaveLength(4)
  expect(risks[3]).toMatchObject({ _id: id, comment: 'Sleeps well', riskType: { name: 'Getting lost' } })
})

test('the user chooses when a colleague has changed the same comment', async () => {
  const { office, form } = await openForm()
  const ask = await office.as('admin')
  const [stored] = await ask('GET', path)
  stored.risks[0].comment = 'Theirs'
  await ask('PATCH', `${path}/${stored._id}`, stored)
  const [first, ...others] = form.get('risks')
  form.set('risks', [{ ...first!, comment: 'Mine' }, ...others])
  expect(await form.save()).toBe(false)
  const [place] = form.conflicts.keys()
  expect(place).toBe(`risks.#${first!.id}.comment`)
  form.takeTheirs(place!)
  expect(commentsOf(form)[0]).toBe('Theirs')
})

test('a client without an assessment gets an empty one, which is not saved without a risk', async () => {
  const { office, form } = await openForm(3)
  form.set('completed', new Date(2026, 5, 1).toISOString())
  expect(await form.save()).toBe(false)
  expect(office.requests.filter((request) => request.startsWith('PATCH'))).toEqual([])
})

test.each([
  ['Europe/Dublin', '2027-07-07T23:00:00.000Z'],
  ['Asia/Tokyo', '2027-07-07T15:00:00.000Z'],
])(
  "a review's day is that of the organisation's time zone, %s, and not of the browser's in Helsinki",
  (timezone, moment) => {
    setTenantSettings({ timezone })
    expect(getAssessmentMoment('2027-07-08')).toBe(moment)
    expect(getModelDateString(getAssessmentDay(moment))).toBe('2027-07-08')
  },
)
