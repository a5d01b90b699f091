import { spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { cpSync, mkdirSync, mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs'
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

/** A project whose packages aren't installed yet, with a script in place of npm, and what starts the installation. */
function prepareInstallation(npm) {
  const folder = mkdtempSync(join(tmpdir(), 'velmora-'))
  const setup = join(folder, 'scripts', 'setup.mjs')
  cpSync(new URL('./setup.mjs', import.meta.url), setup)
  mkdirSync(join(folder, 'node_modules'))
  writeFileSync(join(folder, 'package-lock.json'), '{}')
  writeFileSync(join(folder, 'npm'), `#!/bin/sh\n${npm}`, { mode: 0o755 })
  const code = `import(${JSON.stringify(setup)}).then((setup) => setup.installPackages())`
  const env = { ...process.env, PATH: `${folder}:${process.env.PATH}` }
  return { folder, command: [process.execPath, ['--eval', code]], env }
}

test.skipIf(process.platform === 'win32')('after Ctrl-C, a run waits until npm has ended', async () => {
  const { folder, command, env } = prepareInstallation(
    // One long pause could begin just after Ctrl-C.
    "trap 'exit 1' INT\necho started\nfor i in $(seq 200); do sleep 0.1; done",
  )
  const run = spawn(...command, { detached: true, env, stdio: ['ignore', 'pipe', 'ignore'] })
  run.stdout.on('data', (text) => {
    // Ctrl-C goes to all processes of the run.
    if (String(text).includes('started')) process.kill(-Number(run.pid), 'SIGINT')
  })
  const [status] = await once(run, 'exit')
  rmSync(folder, { recursive: true })
  // Without waiting, it ends by the signal and has no status.
  expect(status).toBe(1)
})

test.skipIf(process.platform === 'win32')('a run that was killed does not block the next one', () => {
  const { folder, command, env } = prepareInstallation('')
  const lock = join(folder, '.installing')
  mkdirSync(lock)
  // In a new container, another process soon has the same id.
  writeFileSync(join(lock, 'pid'), String(process.pid))
  utimesSync(lock, 0, 0)
  const { status } = spawnSync(...command, { env, timeout: 40_000 })
  rmSync(folder, { recursive: true })
  expect(status).toBe(0)
})
