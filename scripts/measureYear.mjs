import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sqlite from 'node-sqlite3-wasm'
import { signIn } from './measureReports.mjs'

const dayLength = 86_400_000
const rounds = 20

/** About as much text as carers write about a visit. */
const note = 'Helped with washing and breakfast, all well. '.repeat(50)

/** Adds a year of documented visits to a data file, by copying today's visits to each day before. */
function fillYear(file) {
  // The back end that created the file was stopped before it could release it.
  rmSync(`${file}.lock`, { recursive: true, force: true })
  const db = new sqlite.Database(file)
  const columns = db.all('pragma table_info(visits)').map(({ name }) => name)
  const times = ['plannedStartTime', 'plannedEndTime']
  const slotTimes = ['origSlotStart', 'slotStartTime', 'slotEndTime'].map((name) => `recurrenceInfo.${name}`)
  const earlier = (value) => `${value} - number * ${dayLength}`
  const changes = [...times, ...slotTimes].map((name) => `'$.${name}', ${earlier(`json->>'$.${name}'`)}`)
  const values = {
    id: 'null',
    json: `json_set(json, '$.status', 'OK', '$.notes', '${note}', ${changes.join(', ')})`,
    ...Object.fromEntries(
      ['startsAt', 'endsAt', 'plannedStart', 'slotStart'].map((name) => [name, earlier(name)]),
    ),
    doneBy: 'carer',
  }
  const names = columns.map((name) => `"${name}"`).join(', ')
  db.exec('pragma journal_mode = off; pragma cache_size = -64000')
  db.run(
    `insert into visits (${names})
     with recursive numbers (number) as (select 1 union all select number + 1 from numbers where number < 365)
     select ${columns.map((name) => values[name] ?? `"${name}"`).join(', ')} from numbers cross join
       (select * from visits where client >= 1000 and carer is not null and deletedAt is null)`,
  )
  db.close()
}

/** Measures what phones and boards request all day, on the first day and after a year of visits. */
export async function measureYear(startBackend, report) {
  const folder = mkdtempSync(join(tmpdir(), 'velmora-'))
  const file = join(folder, 'velmora.db')
  const env = { DATA_FILE: file, DEMO_CARERS: '100', DEMO_DAYS: '1' }
  const midnight = new Date().setHours(0, 0, 0, 0)
  const today = `${midnight}/${midnight + dayLength}`

  async function measure(when) {
    const { root, stop } = await startBackend(env)
    const [office, phone] = [
      await signIn(root, 'manager', 'Sampla-7391'),
      await signIn(root, 'many1', '7391'),
    ]
    const times = { polls: [], boards: [] }
    for (let round = 0; round < rounds; round++) {
      times.polls.push(await phone(`api/v2/ping/nurse/${phone.userId}/${today}`))
      times.boards.push(await office(`api/v3/workDataRange/${today}`))
    }
    await stop()
    report(`a phone’s poll, ${when}`, times.polls, 0.5, 10)
    report(`the day of 100 carers, ${when}`, times.boards, 0.5, 300)
  }

  try {
    await measure('the first day')
    fillYear(file)
    await measure('after a year')
  } finally {
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 })
  }
}
