import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

/**
 * Runs once before all unit tests: creates the folder for their temporary files and their organisations. Each organisation is
 * built once and then copied.
 */
export default function setup() {
  const folder = mkdtempSync(join(tmpdir(), 'velmora-unit-'))
  process.env.TMPDIR = folder
  process.env.PREPARED_STORES = folder
  return () => rmSync(folder, { recursive: true, force: true })
}
