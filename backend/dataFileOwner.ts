import { spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

/**
 * Makes this process the owner of a data file until the returned function is called. A killed process leaves its mark
 * behind; one that still runs keeps the file.
 */
export function takeDataFile(file: string) {
  makeFolder(dirname(file))
  const mark = `${file}.owner`
  const own = processMark(process.pid)!
  const readMark = () => (existsSync(mark) ? readFileSync(mark, 'utf8') : '')
  const left = readMark()
  if (!left || left === own || left !== processMark(parseInt(left))) {
    writeFileSync(mark, own)
    // If several processes start at the same moment, the last one gets it.
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 100)
  }
  const owner = readMark()
  if (owner !== own) {
    throw new Error(
      `The data file ${file} is in use by another back end (process ${parseInt(owner)}). Set DATA_FILE and PORT to run a second one.`,
    )
  }
  rmSync(`${file}.lock`, { recursive: true, force: true })
  return () => rmSync(mark, { force: true })
}

/** One folder at a time: Node's recursive option never ends where the system allows no new folders. */
function makeFolder(folder: string) {
  if (existsSync(folder)) return
  makeFolder(dirname(folder))
  mkdirSync(folder)
}

/**
 * Identifies a running process by id and start time, since its id may be given to another one after its end. A killed
 * process that isn't cleared away yet (state Z) doesn't count as running.
 */
export function processMark(id: number) {
  try {
    process.kill(id, 0)
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EPERM') return null
  }
  const [state, start] = stateAndStart(id)
  return state?.startsWith('Z') ? null : `${id} ${start}`
}

function stateAndStart(id: number): (string | undefined)[] {
  const file = `/proc/${id}/stat`
  if (existsSync(file)) {
    const words = readFileSync(file, 'utf8').split(') ').at(-1)!.split(' ')
    return [words[0], words[19]]
  }
  const { stdout } = spawnSync('ps', ['-o', 'stat=', '-o', 'lstart=', '-p', String(id)], { encoding: 'utf8' })
  return /^(\S+)\s+(.*)/.exec(stdout ?? '')?.slice(1) ?? []
}
