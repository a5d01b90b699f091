import { build, run } from './build.mjs'
import { findChromium } from './chromium.mjs'
import { buildFolder, installPackages } from './setup.mjs'

await installPackages()
const finding = findChromium()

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

/** Browser test files, or parts of their names. If there are any, only these run. */
const chosen = process.argv.slice(2)

/** Browser tests wait for pages to respond, as people do, so they have priority over the others. */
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
console.log(`${results.every(Boolean) ? 'All checks passed' : 'Some checks failed'} after ${seconds()} s`)
if (!results.every(Boolean)) {
  console.error('npm test failed.')
  // Exiting at once would cut off the end of the output, with the failures, if a pipe hasn't taken it yet.
  process.exitCode = 1
}
