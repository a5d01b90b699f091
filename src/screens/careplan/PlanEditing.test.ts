import { beforeEach, expect, it } from 'vitest'
import type { CareplanRecord, CareplanTemplateRecord } from '../../model/careplan/CareplanRecord'
import { Careplan } from '../../model/careplan/Careplan'
import { openOffice, type Ask } from '../../model/office.fixture'
import { PlanEditing, startFromTemplate } from './PlanEditing'

let office: Awaited<ReturnType<typeof openOffice>>
let colleague: Ask
beforeEach(async () => {
  office = await openOffice('manager')
  colleague = await office.as('coordinator')
})

const stored = (client: number) =>
  colleague<CareplanRecord>('GET', `api/v1/careplan/careplanForClient/${client}`)
const template = async () =>
  (await colleague<{ carePlanTemplate: CareplanTemplateRecord }>('GET', 'api/v1/carePlanTemplate'))
    .carePlanTemplate

const open = async (client: number) => new PlanEditing(await new Careplan({ client }).fetch())

/** A colleague changes and saves the client's stored plan. */
async function colleagueSaves(client: number, change: (plan: CareplanRecord) => void) {
  const plan = await stored(client)
  change(plan)
  await colleague('PUT', `api/v1/careplan/${plan.id}`, plan)
}

/** Client 9's plan was never locked. */
const unlocked = 9

it('makes a first plan from the template, and leaves the template as it is', async () => {
  const before = await template()
  const editing = new PlanEditing((await startFromTemplate(3))!)
  const { form, plan } = editing
  expect([plan.isNew(), form.hasChanges, plan.get('rows').length]).toEqual([true, false, 9])
  expect(await editing.save()).toBe(false)
  expect(Object.keys(form.problems)).toHaveLength(9)

  form.set(
    'rows',
    form
      .get('rows')
      .slice(1)
      .map((row) => ({ ...row, status: 2 })),
  )
  expect(await editing.lock('2026-08-01')).toBe(true)
  const saved = await stored(3)
  expect(saved).toMatchObject({ locked: true, needsReviewDate: Date.parse('2026-07-31T23:00:00Z') })
  expect(saved.rows).toHaveLength(8)
  expect(saved.rows.some(({ id }) => before.rows.some((row) => row.id === id))).toBe(false)
  expect(plan.get('locked')).toBe(true)
  expect(await template()).toEqual(before)

  expect(await editing.review('Eats better')).toBe(true)
  expect(await stored(3)).toMatchObject({ locked: false, needsReviewDate: null, review: 'Eats better' })
  const { archivedCarePlans } = await colleague('GET', 'api/v1/careplan/history/3')
  expect(archivedCarePlans).toMatchObject([{ review: 'Eats better', locked: true, rows: { length: 8 } }])
})

it('asks for a priority also where the back end leaves out an empty one', async () => {
  const { form, save } = await open(unlocked)
  form.set(
    'rows',
    form.get('rows').map((row, place) => (place ? row : { ...row, status: undefined as never })),
  )
  expect(await save()).toBe(false)
  expect(Object.keys(form.problems)).toEqual(['rows.0.status'])
})

it('saves rows and single fields together with those that a colleague saves at the same moment', async () => {
  const { form, save } = await open(unlocked)
  const before = form.get('rows')
  form.set('rows', [
    { ...before[0]!, need: 'mine' },
    before[1]!,
    { ...before[2]!, isDeleted: true },
    ...before.slice(3),
  ])
  office.network = async ({ method }, go) => {
    if (method === 'PUT') {
      office.network = (_request, goOn) => goOn()
      await colleagueSaves(unlocked, ({ rows }) => {
        rows[0]!.goal = 'theirs'
        rows[1]!.need = 'theirs'
      })
    }
    return go()
  }
  expect(await save()).toBe(true)
  const { rows } = await stored(unlocked)
  expect(rows.slice(0, 2)).toMatchObject([{ need: 'mine', goal: 'theirs' }, { need: 'theirs' }])
  expect(rows.map(({ id }) => id)).toEqual(before.toSpliced(2, 1).map(({ id }) => id))
})

it('asks about a field that a colleague changes at the same moment', async () => {
  const { form, save } = await open(unlocked)
  const [first, ...others] = form.get('rows')
  form.set('rows', [{ ...first!, need: 'mine' }, ...others])
  office.network = async ({ method }, go) => {
    if (method === 'PUT') await colleagueSaves(unlocked, ({ rows }) => (rows[0]!.need = 'theirs'))
    return go()
  }
  expect([await save(), [...form.conflicts.keys()]]).toEqual([false, [`rows.#${first!.id}.need`]])
})

it("leaves a colleague's rows alone, and asks about those that both have changed", async () => {
  const editing = await open(unlocked)
  const { form } = editing
  const [first, second, third] = form.get('rows')
  await colleagueSaves(unlocked, ({ rows }) => {
    rows[1]!.need = 'theirs'
    rows[2]!.goal = 'theirs'
    rows.push({ ...rows[0]!, id: null, category: 'Pets' })
  })
  form.set('rows', [
    { ...first!, need: 'mine' },
    { ...second!, isDeleted: true },
    { ...third!, goal: 'mine' },
    ...form.get('rows').slice(3),
  ])
  expect(await editing.save()).toBe(false)
  expect([...form.conflicts.keys()].sort()).toEqual([
    `rows.#${second!.id}.isDeleted`,
    `rows.#${third!.id}.goal`,
  ])
  form.takeTheirs(`rows.#${second!.id}.isDeleted`)
  form.keepMine(`rows.#${third!.id}.goal`)
  expect(await editing.save()).toBe(true)
  const { rows } = await stored(unlocked)
  expect(rows.find(({ id }) => id === first!.id)?.need).toBe('mine')
  expect(rows.find(({ id }) => id === second!.id)?.need).toBe('theirs')
  expect(rows.find(({ id }) => id === third!.id)?.goal).toBe('mine')
  expect(rows.some(({ category }) => category === 'Pets')).toBe(true)
})

it('saves the rest if a colleague, or a save whose answer was lost, has already deleted a category', async () => {
  const editing = await open(unlocked)
  const [first, second, ...others] = editing.form.get('rows')
  editing.form.set('rows', [{ ...first!, isDeleted: true }, { ...second!, isDeleted: true }, ...others])
  await colleagueSaves(unlocked, ({ rows }) => (rows[0]!.isDeleted = true))
  office.loseAnswers('PUT')
  await expect(editing.save()).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  expect(await editing.save()).toBe(true)
  expect((await stored(unlocked)).rows).toHaveLength(others.length)
})

it('stores each category once if the user types on after a first save without an answer', async () => {
  const editing = new PlanEditing((await startFromTemplate(3))!)
  const { form } = editing
  form.set(
    'rows',
    form.get('rows').map((row) => ({ ...row, status: 0 })),
  )
  office.loseAnswers('POST')
  await expect(editing.save()).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  const [first, ...others] = form.get('rows')
  form.set('rows', [{ ...first!, need: 'mine' }, ...others])
  expect(await editing.save()).toBe(true)
  const { rows } = await stored(3)
  expect(rows).toHaveLength(9)
  expect(rows.filter(({ need }) => need === 'mine')).toMatchObject([{ category: first!.category }])
})

it('leaves the plan unlocked, and the form without changes, when locking fails', async () => {
  const editing = await open(unlocked)
  const { form, plan } = editing
  office.network = ({ method, path }, go) =>
    method === 'PUT' && path.includes('/lock/') ? Promise.reject(new TypeError('Failed to fetch')) : go()
  await expect(editing.lock('2026-08-01')).rejects.toThrow('error 0')
  expect([plan.get('locked'), form.get('locked'), form.get('needsReviewDate'), form.hasChanges]).toEqual([
    false,
    false,
    null,
    false,
  ])
})

it('does not lock a first plan with a later save, after locking failed and was given up', async () => {
  const editing = new PlanEditing((await startFromTemplate(3))!)
  const { form } = editing
  form.set(
    'rows',
    form.get('rows').map((row) => ({ ...row, status: 0 })),
  )
  office.network = ({ path }, go) =>
    path.includes('/lock') ? Promise.reject(new TypeError('Failed to fetch')) : go()
  await expect(editing.lock('2026-08-01')).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  expect(await editing.save()).toBe(true)
  expect(await stored(3)).toMatchObject({ locked: false, needsReviewDate: null, rows: { length: 9 } })
})

it("does not blame a colleague when the answer to the user's own lock or review was lost", async () => {
  const editing = await open(unlocked)
  const loseAnswer = (part: string) => {
    office.network = async ({ method, path }, go) => {
      const answer = await go()
      if (method === 'PUT' && path.includes(part)) throw new TypeError('Failed to fetch')
      return answer
    }
  }
  editing.form.set('rows', [
    { ...editing.form.get('rows')[0]!, need: 'mine' },
    ...editing.form.get('rows').slice(1),
  ])
  loseAnswer('/lock/')
  await expect(editing.lock('2026-08-01')).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  expect(await editing.lock('2026-08-01')).toBe(true)
  expect([editing.plan.get('locked'), editing.form.hasChanges]).toEqual([true, false])

  loseAnswer('/review/')
  await expect(editing.review('Eats better')).rejects.toThrow('error 0')
  expect(await editing.review('Eats better')).toBe(true)
  expect(editing.plan.get('locked')).toBe(false)
})

it('says that the plan is locked if the answer to a lock was lost and the user has given it up', async () => {
  const editing = await open(unlocked)
  office.loseAnswers('PUT')
  await expect(editing.lock('2026-08-01')).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  expect(await editing.save()).toBe('locked meanwhile')
  expect([editing.plan.get('locked'), editing.form.hasChanges]).toEqual([true, false])
})

it('keeps typed changes while a colleague has the plan locked, and saves them after the review', async () => {
  const editing = await open(unlocked)
  const { form } = editing
  form.set('rows', [{ ...form.get('rows')[0]!, need: 'mine' }, ...form.get('rows').slice(1)])
  const plan = await stored(unlocked)
  await colleague('PUT', `api/v1/careplan/lock/${plan.id}`, { ...plan, needsReviewDate: '2026-09-01' })

  expect([await editing.save(), await editing.lock('2026-08-01')]).toEqual([
    'locked meanwhile',
    'locked meanwhile',
  ])
  expect((await stored(unlocked)).rows[0]!.need).not.toBe('mine')
  expect(editing.plan.get('locked')).toBe(true)
  expect(await editing.review('')).toBe(true)
  expect(await editing.save()).toBe(true)
  expect(await stored(unlocked)).toMatchObject({ locked: false, rows: { 0: { need: 'mine' } } })
})

it('imports only the categories that the plan lacks', async () => {
  const editing = await open(unlocked)
  const { form } = editing
  expect(await editing.importTemplate()).toBe(4)
  expect(await editing.importTemplate()).toBe(0)
  expect(form.get('rows')).toHaveLength(9)
  expect(form.get('rows').at(-1)).toMatchObject({ id: null, status: null, isDeleted: null })
})

it('says when a colleague has made the plan meanwhile', async () => {
  const editing = new PlanEditing((await startFromTemplate(3))!)
  const { form } = editing
  form.set(
    'rows',
    form.get('rows').map((row) => ({ ...row, status: 0 })),
  )
  await colleague('POST', 'api/v1/careplan/careplanForClient/3', { rows: [] })
  expect(await editing.save()).toBe('made meanwhile')
})
