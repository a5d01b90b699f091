import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'

test.skipIf(process.platform === 'win32')('a process that npm has started ends with npm', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'velmora-'))
  const setup = new URL('./setup.mjs', import.meta.url)
  writeFileSync(join(folder, 'package.json'), '{ "scripts": { "start": "node start.mjs" } }')
  writeFileSync(
    join(folder, 'start.mjs'),
    `import '${setup.href}'
    process.on('SIGTERM', () => {
      console.log('closed')
      process.exit()
    })
    setTimeout(() => {}, 20_000)
    console.log('started')`,
  )
  const npm = spawn('npm', ['start', '--silent'], { cwd: folder, stdio: ['ignore', 'pipe', 'inherit'] })
  let output = ''
  npm.stdout.on('data', (text) => {
    output += text
    if (text.includes('started')) npm.kill()
  })
  // By then every process that could write has ended.
  await once(npm, 'close')
  rmSync(folder, { recursive: true })
  expect(output).toBe('started\nclosed\n')
})
