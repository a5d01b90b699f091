import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

/** Once for all unit tests of a run: their organisations lie here, each made once and then copied. */
export default function setup() {
  const folder = mkdtempSync(join(tmpdir(), 'velmora-unit-'))
  process.env.PREPARED_STORES = folder
  return () => rmSync(folder, { recursive: true, force: true })
}
