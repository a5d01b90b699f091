import { expect, it } from 'vitest'
import { testBackend } from '../backend.fixture'
import { prepareOrganisation } from '../demo'

const path = 'api/v1/careplan'

it('shows contacts the plans of their own clients, and lets only the office write', async () => {
  const { as } = testBackend({ demoDays: 1 }, [prepareOrganisation])
  const [manager, carer, contact] = [await as('manager'), await as('carer1'), await as('contact')]
  const { body: plan } = await manager('GET', `${path}/careplanForClient/1`)
  const { body: history } = await manager('GET', `${path}/history/1`)
  const { body: other } = await manager('GET', `${path}/careplanForClient/9`)
  const [archived] = history.archivedCarePlans

  const statusOf = async (...call: Parameters<typeof manager>) =>
    Promise.all([carer, contact].map(async (ask) => (await ask(...call)).status))
  expect(await statusOf('GET', `${path}/careplanForClient/1`)).toEqual([200, 200])
  expect(await statusOf('GET', `${path}/${archived.id}`)).toEqual([200, 200])
  expect(await statusOf('GET', `${path}/careplanForClient/9`)).toEqual([200, 403])
  expect(await statusOf('GET', `${path}/${other.id}`)).toEqual([200, 403])
  for (const address of [plan.id, `lock/${plan.id}`, `review/${plan.id}`])
    expect(await statusOf('PUT', `${path}/${address}`, plan)).toEqual([403, 403])
  expect(await statusOf('POST', 'api/v1/carePlanTemplate', {})).toEqual([403, 403])

  expect((await manager('PUT', `${path}/${archived.id}`, { ...archived, rows: [] })).status).toBe(400)
  expect(await manager('GET', `${path}/careplanForClient/3`)).toMatchObject({ status: 200, body: '' })
})

it('drops only flagged rows, and ignores ids and locks in the request', async () => {
  const { as } = testBackend({ demoDays: 1 }, [prepareOrganisation])
  const manager = await as('manager')
  const { body: plan } = await manager('GET', `${path}/careplanForClient/9`)
  const [first, second, ...others] = plan.rows
  const { body: saved } = await manager('PUT', `${path}/${plan.id}`, {
    ...plan,
    locked: true,
    client: 10,
    extra: 'kept',
    rows: [
      { ...first, isDeleted: true },
      { id: 1, category: 'New', extra: 'kept' },
    ],
  })
  expect(saved).toMatchObject({ client: 9, locked: false, extra: 'kept' })
  expect(saved.rows.slice(0, -1)).toEqual([second, ...others])
  expect(saved.rows.at(-1)).toMatchObject({ category: 'New', extra: 'kept' })
  expect(saved.rows.at(-1).id).toBeGreaterThan(second.id)
})

it('keeps a locked plan as it is until its review', async () => {
  const { as } = testBackend({ demoDays: 1 }, [prepareOrganisation])
  const manager = await as('manager')
  const { body: plan } = await manager('GET', `${path}/careplanForClient/9`)
  const { body: locked } = await manager('PUT', `${path}/lock/${plan.id}`, plan)
  const changed = { ...plan, rows: [{ ...plan.rows[0], need: 'Typed before' }] }
  for (const address of [plan.id, `lock/${plan.id}`])
    expect((await manager('PUT', `${path}/${address}`, changed)).body.errors).toHaveProperty('2001')
  expect((await manager('GET', `${path}/${plan.id}`)).body).toEqual(locked)
  await manager('PUT', `${path}/review/${plan.id}`, { review: '' })
  expect((await manager('PUT', `${path}/${plan.id}`, changed)).status).toBe(200)
})

it('reminds once of an upcoming review, until it is done', async () => {
  const { as, backend } = testBackend({ demoDays: 1 }, [prepareOrganisation])
  const manager = await as('manager')
  const reminded = () =>
    backend.notifications.table
      .where("type = 'CAREPLAN_REVIEW_DUE' and status <> 'OK'")
      .map(({ relatesToClient }) => relatesToClient)
  backend.minute()
  expect(reminded()).toEqual([6])
  await manager('PUT', 'clients/16', { clientServiceInformation: { serviceEndDate: '2026-06-16' } })
  for (const [client, day] of [
    [9, '2026-06-24'],
    [12, '2026-06-25'],
    [16, '2026-06-24'],
  ] as const) {
    const { body: plan } = await manager('GET', `${path}/careplanForClient/${client}`)
    await manager('PUT', `${path}/lock/${plan.id}`, { ...plan, needsReviewDate: day })
  }
  backend.minute()
  backend.minute()
  expect(reminded()).toEqual([6, 9])
  const { body: plan } = await manager('GET', `${path}/careplanForClient/9`)
  await manager('PUT', `${path}/review/${plan.id}`, { review: '' })
  expect(reminded()).toEqual([6])
})
