import { build, run } from './build.mjs'
import { findChromium } from './chromium.mjs'
import { buildFolder, installPackages } from './setup.mjs'

const finding = findChromium()
installPackages()

const began = performance.now()
const seconds = () => Math.round((performance.now() - began) / 1000)
async function step(name, work) {
  const { ok, output } = await work
  console.log(`${ok ? 'ok  ' : 'FAIL'} ${name} (${seconds()} s)`)
  const lines = output.split('\n')
  const shown = ok && !process.env.VERBOSE ? lines.filter((line) => / passed/.test(line)) : lines
  if (shown.length) console.log(shown.join('\n'))
  return ok
}

/** Files of browser tests, or words of their names: only these run then. */
const chosen = process.argv.slice(2)

/** People wait for what a browser shows, and so do its tests: they go first. */
async function testInBrowser() {
  const [built, chromium] = await Promise.all([build(buildFolder()), finding])
  const env = { CHROMIUM: chromium, APP_FILES: built.app, BACKEND: built.backend }
  return run('@playwright/test/cli.js', ['test', ...chosen], { env })
}

const canWait = { canWait: true }
const others = () => [
  step('unit tests', run('vitest/vitest.mjs', ['run'], canWait)),
  step('types', run('typescript/bin/tsc', ['--noEmit'], canWait)),
  step('types of the back end', run('typescript/bin/tsc', ['--noEmit', '-p', 'backend'], canWait)),
  step('lint', run('oxlint/bin/oxlint', ['--type-aware', '--deny-warnings'], canWait)),
  step('unused code', run('knip/bin/knip.js', ['--no-progress'], canWait)),
  step('format', run('prettier/bin/prettier.cjs', ['--check', '--log-level', 'warn', '.'], canWait)),
]
const results = await Promise.all([
  step('browser tests', testInBrowser()),
  ...(chosen.length ? [] : others()),
])
console.log(`${results.every(Boolean) ? 'All is well' : 'Something failed'} after ${seconds()} s`)
if (!results.every(Boolean)) {
  console.error('npm test failed.')
  // An exit at once would cut what a pipe has not taken yet: the end, where the failures stand.
  process.exitCode = 1
}
