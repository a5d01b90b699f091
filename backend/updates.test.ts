import { mkdtempSync, readFileSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sqlite from 'node-sqlite3-wasm'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { setTime } from '../src/common/clock'
import { TIME_HOUR } from '../src/common/constants'
import { noon } from './backend.fixture'
import type { StoredNote } from './clients'
import { createBackend } from './createBackend'
import { prepareOrganisation } from './demo'
import { publicHolidays } from './resources/holidays'
import { readSettings } from './settings'
import { Store } from './store'
import { at } from './visits/organisation.fixture'
import { saveDocumentation } from './visits/queuedSaves'
import { startOf } from './visits/Visit'
import { shiftOf } from './workTime'

let file = ''
const said = vi.spyOn(console, 'log').mockImplementation(() => undefined)

/** A data file of an earlier build: the office and the day centre share an id, and one series is continued in another. */
beforeEach(() => {
  setTime(noon)
  said.mockClear()
  file = join(mkdtempSync(join(tmpdir(), 'velmora-')), 'data.db')
  change(readFileSync(new URL('updates.fixture.sql', import.meta.url), 'utf8'))
})

function change(sql: string) {
  const db = new sqlite.Database(file)
  db.exec(sql)
  db.close()
}

let store: Store
const open = () => createBackend(readSettings({}), { store: (store = new Store(file)) })
afterEach(() => store.close())

it('brings a data file of an earlier build up to date, but only once', () => {
  const backend = open()
  const { organisation, visits, workTime } = backend
  expect(said).toHaveBeenCalledWith('Bringing the data file up to date ..')
  const office = organisation.record.companyAddress.id
  const places = visits.where('client is null').map(({ taskType }) => taskType.visitPlannedLocation!)
  expect(places.map(({ nameEN, id }) => [nameEN, id])).toEqual([
    ['Office', office],
    ['Day centre', 1],
  ])
  expect(office).not.toBe(1)

  const breakfasts = visits.between(at('2026-06-17 00:00'), at('2026-06-21 00:00'), new Set([1]))
  expect(breakfasts.map((visit) => [startOf(visit), visit.recurrenceInfo.recurrenceId])).toEqual([
    [at('2026-06-17 08:00'), 1],
    [at('2026-06-18 08:00'), 1],
    [at('2026-06-19 10:00'), 1],
    [at('2026-06-20 10:00'), 1],
  ])
  // The clocks go back: this night has nine hours.
  const [night] = visits.where("json->>'$.description' = 'Night' and carer = 2")
  expect(night!.plannedEndTime).toBe(Date.parse('2026-10-25T06:00Z'))

  // A year that the organisation had changed stays as it is; one with only its own holiday gets the public ones.
  const years = publicHolidays(backend, 'IE').map(({ date }) => new Date(date).getUTCFullYear())
  expect([2025, 2026, 2027].map((year) => years.filter((one) => one === year).length)).toEqual([10, 2, 11])

  // One carer works an hour later from Thursday on, the other one was archived.
  const work = workTime.slotsBetween(at('2026-06-15 00:00'), at('2026-06-20 00:00'))
  const startsOf = (id: number) =>
    work.filter(({ nurseId }) => nurseId === id).map((slot) => slot.slotStartTime)
  const early = ['2026-06-15 08:00', '2026-06-16 08:00', '2026-06-17 08:00']
  expect(startsOf(2)).toEqual([...early, '2026-06-18 09:00', '2026-06-19 09:00'].map(at))
  expect(startsOf(3)).toEqual(early.map(at))
  expect(workTime.slots.count).toBe(2)

  store.close()
  said.mockClear()
  open()
  expect(said).not.toHaveBeenCalled()
})

it('an interrupted update starts again, and fills columns that an earlier one left empty', () => {
  change('alter table visits add column "carers"; alter table visits add column "carer"')
  const fault = new Error('killed')
  const update = vi.spyOn(Store.prototype, 'version', 'set').mockImplementation(() => {
    throw fault
  })
  expect(open).toThrow(fault)
  update.mockRestore()
  store.close()

  const { visits } = open()
  expect(visits.dayOf(2, at('2026-06-17 00:00'), at('2026-06-18 00:00'))).toHaveLength(1)
})

it('keeps the writers of older notes, and accepts the next save of a phone', () => {
  const former = {
    status: 'STARTED',
    notes: 'Slept\nAte',
    noteParts: [
      { by: 2, text: 'Slept' },
      { by: 3, text: 'Ate' },
    ],
    documented: { by: 2, at: 5 },
    heard: { 2: 'digest' },
  }
  change(`update visits set json = json_patch(json, '${JSON.stringify(former)}') where id = 1`)
  const { people, visits } = open()
  const writers = [
    ['Slept', 2],
    ['Ate', 3],
  ]
  expect(visits.get(1)).toMatchObject({ documentedAt: 5, reportedBy: 2, writers })
  const changes = [{ mark: '1', before: { notes: 'Slept' } }]
  const sent = { nurse_id: 2, notes: 'Slept well', changes }
  expect(saveDocumentation(visits, 1, sent, people.accounts.get(2)!)!.notes).toBe('Slept well\nAte')
})

it('refuses a data file of a newer build', () => {
  change('pragma user_version = 1000')
  expect(open).toThrow('newer version')
})

it('gives no id that a phone may still know from before an older copy was put back', () => {
  open()
  store.close()
  const copy = readFileSync(file)
  const addRecords = () => {
    const backend = open()
    prepareOrganisation(backend)
    const { clients, visits, workTime, pictures } = backend
    const [client, visit] = [clients.table.get(1)!, visits.get(1)!]
    const shift = shiftOf({ ...workTime.slots.get(2)!, id: 2 })
    return {
      client: clients.table.insert({ ...client, id: null }).id,
      visit: visits.plant({ ...visit, id: null }).id,
      note: clients.notes.insert({ clientId: 1 } as Omit<StoredNote, 'id'>).id,
      shift: workTime.shifts.insert(shift).id,
      photo: pictures.store('images', Buffer.from('photo')),
      element: store.nextId('serviceElement'),
    }
  }
  const lost = addRecords()
  store.close()
  writeFileSync(file, copy)
  setTime(noon + TIME_HOUR)
  const names = Object.keys(lost) as (keyof typeof lost)[]
  const added = addRecords()
  expect(names.filter((name) => added[name] === lost[name])).toEqual([])
})
