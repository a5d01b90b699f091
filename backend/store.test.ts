import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdirSync, mkdtempSync, readFileSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { processMark } from './dataFileOwner'
import { dataFileFault, Store } from './store'

it('a data file belongs to one running back end, and to the next one if that was killed', async () => {
  const file = join(mkdtempSync(join(tmpdir(), 'velmora-')), 'data.db')
  const other = spawn('sleep', ['60'])
  writeFileSync(`${file}.owner`, processMark(other.pid!)!)
  mkdirSync(`${file}.lock`)
  expect(() => new Store(file)).toThrow(`in use by another back end (process ${other.pid})`)

  // Another program has got the process id of the killed back end.
  writeFileSync(`${file}.owner`, `${other.pid} 1`)
  new Store(file).close()
  other.kill('SIGKILL')
  await once(other, 'exit')
})

it('recognises a damaged data file', () => {
  const file = join(mkdtempSync(join(tmpdir(), 'velmora-')), 'data.db')
  const store = new Store(file)
  const records = store.table<{ id: number; text: string }>('records')
  for (let count = 0; count < 100; count++) records.insert({ text: 'x'.repeat(1000) })
  store.close()
  const content = readFileSync(file)
  writeFileSync(file, content.fill(0x99, 8192, 65_536))
  const damaged = new Store(file)
  const faultOf = (work: () => unknown) => {
    try {
      work()
    } catch (error) {
      return dataFileFault(error)
    }
  }
  expect(faultOf(() => damaged.table('records').all())).toBe('damaged')
  damaged.close()
  writeFileSync(file, 'A letter to somebody, and no data at all. '.repeat(99))
  expect(faultOf(() => new Store(file))).toBe('damaged')
})
