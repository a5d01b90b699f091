import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sqlite from 'node-sqlite3-wasm'

const rounds = 5
const dayLength = 86_400_000
const visitsOfDay = 3600

/** Adds a month in which 300 carers make twelve visits a day, but only the rows that the sums read. */
function fillMonth(file, start) {
  // The back end that created the file was stopped before it could release it.
  rmSync(`${file}.lock`, { recursive: true, force: true })
  const db = new sqlite.Database(file)
  db.run(
    `insert into visit_shares
       (startsAt, visitId, place, clientId, nurseId, visitTypeId, plannedStartTime, plannedEndTime,
        actualStartTime, actualEndTime, status)
     with recursive numbers (number) as (select 0 union all select number + 1 from numbers where number < ?),
       times as (
         select number, ? + number / ${visitsOfDay} * ${dayLength} + number % ${visitsOfDay} * 10000 as start
         from numbers)
     select start, 10000000 + number, 0, 1000 + number % 1200, 1000 + number % 300, 1 + number % 3, start,
       start + 1800000, start + 60000, start + 1900000, 'OK'
     from times`,
    [31 * visitsOfDay - 1, start],
  )
  db.close()
}

/** Signs in, and returns a function that sends a request and answers how long it took. */
export async function signIn(root, username, password) {
  const form = new URLSearchParams({ username, password, clientTime: `${Date.now()},0`, version: '4.18.4.0' })
  const answer = await fetch(`${root}/login`, { method: 'POST', body: form })
  const headers = { headertoken: answer.headers.get('headertoken'), 'Content-Type': 'application/json' }
  const ask = async (path, more) => {
    const began = performance.now()
    const { status } = await fetch(`${root}/${path}`, { headers, ...more }).then(async (reply) => {
      await reply.body?.pipeTo(new WritableStream())
      return reply
    })
    if (status !== 200) throw new Error(`${path}: ${status}`)
    return performance.now() - began
  }
  return Object.assign(ask, { userId: (await answer.json()).user?.id })
}

/** Measures how long the office waits for the sums of a month, and how long a phone's save takes meanwhile. */
export async function measureReports(startBackend, report) {
  const folder = mkdtempSync(join(tmpdir(), 'velmora-'))
  const file = join(folder, 'velmora.db')
  const env = { DATA_FILE: file, DEMO_DAYS: '1' }
  try {
    // The first start creates the organisation.
    await (await startBackend(env)).stop()
    const [start, end] = [60, 29].map((days) =>
      new Date(Date.now() - days * dayLength).toISOString().slice(0, 10),
    )
    fillMonth(file, Date.parse(start) + dayLength / 4)
    const { root, stop } = await startBackend(env)
    const office = await signIn(root, 'manager', 'Sampla-7391')
    const phone = await signIn(root, 'carer1', '7391')
    const times = { sums: [], saves: [] }
    for (let round = 0; round < rounds; round++) {
      const sums = office(`api/v2/reports/visits/summary/forCarer/${start}/${end}`)
      await new Promise((resolve) => setTimeout(resolve, 20))
      times.saves.push(await phone('extendSession', { method: 'POST' }))
      times.sums.push(await sums)
    }
    await stop()
    report('a month of 300 carers summed up', times.sums, 0.5, 1000)
    report('a phone’s save meanwhile', times.saves, 0.5, 1000)
  } finally {
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 })
  }
}
