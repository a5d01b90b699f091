import { spawn } from 'node:child_process'
import { constants, setPriority } from 'node:os'
import { join } from 'node:path'
import { root, stop, tools } from './setup.mjs'

/** Runs a tool from node_modules and returns whether it succeeded and what it printed. `canWait` lowers its priority. */
export function run(tool, args, { env = {}, show = false, canWait = false } = {}) {
  return new Promise((resolve) => {
    const child = spawn(process.execPath, [join(root, 'node_modules', tool), ...args], {
      cwd: root,
      env: { ...process.env, ...env },
      stdio: show ? 'inherit' : ['ignore', 'pipe', 'pipe'],
    })
    if (canWait) setPriority(child.pid, constants.priority.PRIORITY_BELOW_NORMAL)
    tools.add(child)
    let output = ''
    child.stdout?.on('data', (text) => (output += text))
    child.stderr?.on('data', (text) => (output += text))
    child.on('close', (code) => {
      tools.delete(child)
      resolve({ ok: code === 0, output })
    })
  })
}

const vite = 'vite/bin/vite.js'

/** Builds the app's pages into `<folder>/app` and the back end into `<folder>/backend`. */
export async function build(folder) {
  const common = ['build', '--bypass-lock', '--logLevel', 'warn']
  const page = (name) => run(vite, [...common, '--mode', name, '--outDir', join(folder, 'app')])
  const results = await Promise.all([
    page('index'),
    page('phone'),
    run(vite, [...common, '--config', 'vite.backend.config.ts', '--outDir', join(folder, 'backend')]),
  ])
  for (const { ok, output } of results) if (!ok) stop(`${output}\nThe build failed.`)
  return { app: join(folder, 'app'), backend: join(folder, 'backend', 'main.js') }
}
