import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { processMark, Store } from './store'

it('a data file belongs to one living back end, and to the next one when that was killed', async () => {
  const file = join(mkdtempSync(join(tmpdir(), 'velmora-')), 'data.db')
  const other = spawn('sleep', ['60'])
  writeFileSync(`${file}.owner`, processMark(other.pid!)!)
  mkdirSync(`${file}.lock`)
  expect(() => new Store(file)).toThrow(`in use by another back end (process ${other.pid})`)

  // Another program has got the number of the one that was killed.
  writeFileSync(`${file}.owner`, `${other.pid} 1`)
  new Store(file).close()
  other.kill('SIGKILL')
  await once(other, 'exit')
})
