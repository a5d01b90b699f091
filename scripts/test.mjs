import { buildFolder, installPackages, stop } from './setup.mjs'

installPackages()
const { build, run } = await import('./build.mjs')
const { findChromium } = await import('./chromium.mjs')

const began = performance.now()
const folder = buildFolder()
const step = async (name, work) => {
  const { ok, output } = await work
  console.log(`${ok ? 'ok  ' : 'FAIL'} ${name}`)
  if (!ok || process.env.VERBOSE) console.log(output)
  return ok
}
const chromium = findChromium()
const results = await Promise.all([
  step('types', run('typescript/bin/tsc', ['--noEmit'])),
  step('types of the back end', run('typescript/bin/tsc', ['--noEmit', '-p', 'backend'])),
  step('lint', run('oxlint/bin/oxlint', ['--type-aware', '--deny-warnings'])),
  step('format', run('prettier/bin/prettier.cjs', ['--check', '--log-level', 'warn', '.'])),
])
const unit = await run('vitest/vitest.mjs', ['run'], { show: true })
const built = await build(folder)
const browser = await run('@playwright/test/cli.js', ['test'], {
  show: true,
  env: { CHROMIUM: chromium, APP_FILES: built.app, BACKEND: built.backend },
})
const ok = results.every(Boolean) && unit.ok && browser.ok
console.log(
  `${ok ? 'All is well' : 'Something failed'} after ${Math.round((performance.now() - began) / 1000)} s`,
)
if (!ok) stop('npm test failed.')
