import { spawnSync } from 'node:child_process'
import {
  accessSync,
  constants,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import { createHash } from 'node:crypto'
import { dirname, join } from 'node:path'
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

const pause = (ms) => Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, ms)

/** Whether the run that took this lock has ended without releasing it. */
function isLeft(lock) {
  try {
    const owner = Number(readFileSync(join(lock, 'pid'), 'utf8'))
    if (owner) return !isAlive(owner)
  } catch {
    // There is no such file.
  }
  // It hasn't written its process id yet, or it ended before it could.
  return existsSync(lock) && Date.now() - statSync(lock).mtimeMs > 5000
}

const stopInstalling = ({ message }) => stop(`Nothing can be installed in ${root}: ${message}`)

const endings = ['SIGINT', 'SIGTERM', 'SIGHUP']
const stay = () => {}

/** Installs the packages in the lock file, unless they are installed. If several runs start at once, only one does it. */
export function installPackages() {
  const wanted = createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex')
  const mark = join(root, 'node_modules', '.velmora-installed')
  const isInstalled = () => existsSync(mark) && readFileSync(mark, 'utf8') === wanted
  const lock = join(root, '.installing')
  while (!isInstalled()) {
    try {
      mkdirSync(lock)
      writeFileSync(join(lock, 'pid'), String(process.pid))
    } catch (error) {
      if (error.code !== 'EEXIST') stopInstalling(error)
      if (isLeft(lock)) rmSync(lock, { recursive: true, force: true })
      pause(300)
      continue
    }
    try {
      // Another run may have installed them just before this one got the lock.
      if (isInstalled()) return
      console.log('Installing packages ...')
      const npm = process.platform === 'win32' ? 'npm.cmd' : 'npm'
      // After Ctrl-C, npm first removes what it has installed. Until it has ended, no other run may install anything.
      for (const signal of endings) process.on(signal, stay)
      const result = spawnSync(
        npm,
        ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error', '--prefer-offline'],
        {
          cwd: root,
          stdio: 'inherit',
          shell: process.platform === 'win32',
        },
      )
      for (const signal of endings) process.off(signal, stay)
      if (result.status !== 0) stop('The packages could not be installed: see the message of npm above.')
      writeFileSync(mark, wanted)
    } catch (error) {
      stopInstalling(error)
    } finally {
      rmSync(lock, { recursive: true, force: true })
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
