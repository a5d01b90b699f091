import { constants, setPriority } from 'node:os'
import { buildFolder, installPackages, stop } from './setup.mjs'

installPackages()
const { build, run } = await import('./build.mjs')
const { findChromium } = await import('./chromium.mjs')

const began = performance.now()
const seconds = () => Math.round((performance.now() - began) / 1000)
const step = async (name, work) => {
  const { ok, output } = await work
  console.log(`${ok ? 'ok  ' : 'FAIL'} ${name} (${seconds()} s)`)
  const lines = output.split('\n')
  const shown = ok && !process.env.VERBOSE ? lines.filter((line) => / passed/.test(line)) : lines
  if (shown.length) console.log(shown.join('\n'))
  return ok
}
const chromium = findChromium()
const built = await build(buildFolder())
// People wait for what a browser shows, and so do its tests: they go first, everything else takes what they leave free.
const browser = step(
  'browser tests',
  run('@playwright/test/cli.js', ['test'], {
    env: { CHROMIUM: chromium, APP_FILES: built.app, BACKEND: built.backend },
  }),
)
setPriority(constants.priority.PRIORITY_BELOW_NORMAL)
const results = await Promise.all([
  step('types', run('typescript/bin/tsc', ['--noEmit'])),
  step('types of the back end', run('typescript/bin/tsc', ['--noEmit', '-p', 'backend'])),
  step('lint', run('oxlint/bin/oxlint', ['--type-aware', '--deny-warnings'])),
  step('format', run('prettier/bin/prettier.cjs', ['--check', '--log-level', 'warn', '.'])),
  step('unit tests', run('vitest/vitest.mjs', ['run'])),
  browser,
])
console.log(`${results.every(Boolean) ? 'All is well' : 'Something failed'} after ${seconds()} s`)
if (!results.every(Boolean)) stop('npm test failed.')
