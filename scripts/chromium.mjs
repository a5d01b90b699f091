import { spawn } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { stop } from './setup.mjs'

/** Needs only two thirds of the processor time. */
const headless = 'chromium-headless-shell'
const whole = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

const onPath = (names) =>
  names
    .flatMap((name) => (process.env.PATH ?? '').split(delimiter).map((folder) => join(folder, name)))
    .find(existsSync)

function install(name) {
  // A new machine often installs its own updates first, and an interrupted run may still be installing.
  const get = `apt-get install -y --no-install-recommends -o DPkg::Lock::Timeout=300 ${name}`
  // The lists of packages can be missing or old.
  const child = spawn('sh', ['-c', `${get} || { apt-get update && ${get}; }`], {
    stdio: 'ignore',
    env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    // These are 100 MB, on a slow line too.
    timeout: 600_000,
  })
  return new Promise((resolve) => {
    child.on('close', resolve)
    child.on('error', resolve)
  })
}

/**
 * Finds the browser for the browser tests: the one that CHROMIUM names, one on the PATH, or one that it installs where it can.
 * Measurements use the whole browser, as people do.
 */
export async function findChromium({ isForMeasuring = false } = {}) {
  if (process.env.CHROMIUM) {
    if (existsSync(process.env.CHROMIUM)) return process.env.CHROMIUM
    stop(`CHROMIUM names ${process.env.CHROMIUM}, which does not exist.`)
  }
  const wanted = isForMeasuring ? whole : [headless]
  if (!onPath(wanted) && process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium ...')
    await install(wanted[0])
  }
  return (
    onPath([...wanted, ...whole, headless]) ??
    stop('The browser tests need Chromium: install it, or name its program in the setting CHROMIUM.')
  )
}
