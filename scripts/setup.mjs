import { spawn } from 'node:child_process'
import { createHash } from 'node:crypto'
import { once } from 'node:events'
import {
  accessSync,
  constants,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  utimesSync,
  writeFileSync,
} from 'node:fs'
import { dirname, join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'

export const root = dirname(dirname(fileURLToPath(import.meta.url)))

/** Ends the process with one sentence that says what to do. */
export function stop(sentence) {
  console.error(sentence)
  process.exit(1)
}

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19)) {
  stop(`Velmora needs Node.js 20.19 or later; this is ${process.versions.node}.`)
}

/** Tools that this run has started and that haven't ended yet. */
export const tools = new Set()

// npm starts this process through a shell. A signal to npm ends only that shell, so this process ends when the shell does.
if (process.env.npm_lifecycle_event) {
  const shell = process.ppid
  const watch = setInterval(() => {
    if (process.ppid === shell) return
    clearInterval(watch)
    // As with Ctrl-C, the test tools then end the processes that they have started.
    for (const tool of tools) tool.kill('SIGINT')
    process.kill(process.pid, 'SIGTERM')
  }, 200)
  watch.unref()
}

const isAlive = (pid) => {
  try {
    process.kill(pid, 0)
    return true
  } catch (error) {
    return error.code === 'EPERM'
  }
}

/** Whether the run that took this lock has ended without releasing it. Until then it renews the lock every second. */
const isLeft = (lock) => statSync(lock, { throwIfNoEntry: false })?.mtimeMs < Date.now() - 10_000

/** Installs with npm. After Ctrl-C, npm first removes what it has installed, so this run must not end before npm has. */
async function runNpm() {
  const isWindows = process.platform === 'win32'
  let isInterrupted = false
  const interrupt = () => (isInterrupted = true)
  const signals = ['SIGINT', 'SIGTERM', 'SIGHUP']
  for (const signal of signals) process.on(signal, interrupt)
  const npm = spawn(
    isWindows ? 'npm.cmd' : 'npm',
    ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error', '--prefer-offline'],
    { cwd: root, stdio: 'inherit', shell: isWindows },
  )
  const [status] = await once(npm, 'exit')
  for (const signal of signals) process.off(signal, interrupt)
  if (isInterrupted) process.exit(1)
  if (status !== 0) stop('The packages could not be installed: see the message of npm above.')
}

/** Installs the packages in the lock file, unless they are installed. If several runs start at once, only one does it. */
export async function installPackages() {
  const wanted = createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex')
  const mark = join(root, 'node_modules', '.velmora-installed')
  const isInstalled = () => existsSync(mark) && readFileSync(mark, 'utf8') === wanted
  const lock = join(root, '.installing')
  const release = () => rmSync(lock, { recursive: true, force: true })
  while (!isInstalled()) {
    try {
      mkdirSync(lock)
    } catch (error) {
      if (error.code !== 'EEXIST') stop(`Nothing can be installed in ${root}: ${error.message}`)
      // After the machine has slept, a run that still installs needs a moment to renew its lock.
      if (isLeft(lock)) await setTimeout(2000)
      if (isLeft(lock)) release()
      await setTimeout(300)
      continue
    }
    process.on('exit', release)
    const renewing = setInterval(() => utimesSync(lock, new Date(), new Date()), 1000)
    try {
      // Another run may have installed them just before this one got the lock.
      if (isInstalled()) return
      console.log('Installing packages ...')
      await runNpm()
      writeFileSync(mark, wanted)
    } catch (error) {
      stop(`Nothing can be installed in ${root}: ${error.message}`)
    } finally {
      clearInterval(renewing)
      process.off('exit', release)
      release()
    }
  }
}

/** Returns this run's own build folder, and removes those of runs that have ended. */
export function buildFolder() {
  const builds = join(root, 'build')
  try {
    if (!existsSync(builds)) mkdirSync(builds)
    accessSync(builds, constants.W_OK)
  } catch (error) {
    stop(`Nothing can be built in ${root}: ${error.message}`)
  }
  for (const name of readdirSync(builds)) {
    if (/^\d+$/.test(name) && !isAlive(Number(name)))
      rmSync(join(builds, name), { recursive: true, force: true })
  }
  const own = join(builds, String(process.pid))
  rmSync(own, { recursive: true, force: true })
  process.on('exit', () => rmSync(own, { recursive: true, force: true }))
  return own
}
