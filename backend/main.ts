import { existsSync } from 'node:fs'
import type { AddressInfo } from 'node:net'
import { setTime, startTimer, stopTimer } from '../src/common/clock'
import { TIME_MINUTE } from '../src/common/constants'
import { serveAppFiles } from './appFiles'
import { createBackend } from './createBackend'
import { prepareOrganisation } from './demo'
import { holdsDemo } from './demo/seed'
import { pageAddress, readSettings, type Settings } from './settings'
import { dataFileFault, Store } from './store'

/** Ends the process with one sentence that says what to do. */
function stop(sentence: string): never {
  console.error(sentence)
  process.exit(1)
}

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error))

function attempt<T>(work: () => T, sentence = messageOf): T {
  try {
    return work()
  } catch (error) {
    return stop(sentence(error))
  }
}

/** Says what is wrong with the data file, and what helps. Any other error keeps its own message. */
function wordsFor(error: unknown) {
  const message = messageOf(error)
  const fault = dataFileFault(error)
  if (fault === 'damaged')
    return `The data file ${settings.dataFile} is damaged (${message}). Keep it, and restore your last copy.`
  return fault === 'full'
    ? `The data file ${settings.dataFile} can't be written (${message}). Its disk may be full.`
    : message
}

function openStore(file: string) {
  return attempt(
    () => new Store(file),
    (error) => {
      const message = messageOf(error)
      if (message.includes('in use') || dataFileFault(error)) return wordsFor(error)
      // Elsewhere, it would start without the organisation's data.
      const help = existsSync(file) ? 'Make it and its folder writable.' : 'Set DATA_FILE to another place.'
      return `The data file ${file} can't be written (${message}). ${help}`
    },
  )
}

/** Releases the data file before the process ends. */
const attemptWith = <T>(store: Store, work: () => T) =>
  attempt(work, (error) => {
    store.close()
    return wordsFor(error)
  })

const reasons: Record<string, string> = {
  EADDRINUSE: 'is taken by another program',
  EACCES: 'may not be used by this user',
}

function greeting(settings: Settings, isDemo: boolean) {
  const { appFiles, pagesPort, demo, demoPassword, demoPin, dataFile } = settings
  const root = pageAddress(settings, '')
  return [
    ...(appFiles || pagesPort
      ? [
          `Office  ${root}`,
          `Phone   ${pageAddress(settings, 'phone')}`,
          'Tabs of one address share the sign-in: keep to these two, or use two browser profiles.',
        ]
      : [`Back end  ${root}`]),
    ...(demo === isDemo
      ? []
      : [
          `${dataFile} already holds an organisation, so DEMO has no effect. For a new one, set DATA_FILE to another file.`,
        ]),
    isDemo
      ? `Sign in as manager, admin or coordinator (${demoPassword}), on the phone as carer1 or carer2 (PIN ${demoPin}).`
      : 'Sign in as super.',
    `Emails and SMS that would go out: ${root}outbox${demo ? '' : ' (only for super)'}`,
  ].join('\n')
}

const settings = attempt(readSettings)
if (settings.demoNow !== null) setTime(settings.demoNow)
const store = openStore(settings.dataFile)
const backend = attemptWith(store, () => createBackend(settings, { store }))
if (settings.appFiles) serveAppFiles(backend.app, settings.appFiles)

try {
  await backend.app.listen({ host: settings.host, port: settings.port })
  // Port 0 means any free port.
  settings.port = (backend.app.server.address() as AddressInfo).port
} catch (error) {
  store.close()
  const reason = reasons[(error as NodeJS.ErrnoException).code ?? ''] ?? `can't be used (${messageOf(error)})`
  stop(`Port ${settings.port} on ${settings.host} ${reason}. Set PORT to another one.`)
}

attemptWith(store, () => store.transaction(() => prepareOrganisation(backend)))
console.log(greeting(settings, holdsDemo(backend)))

let timer: unknown
const eachMinute = () => {
  backend.minute()
  timer = startTimer(eachMinute, TIME_MINUTE)
}
eachMinute()

async function end() {
  stopTimer(timer)
  await backend.app.close()
  store.close()
  process.off('SIGINT', leave).off('SIGTERM', leave)
}
let ending: Promise<void> | undefined

/** Ends the back end, so that another one can use its data file and port. A signal often arrives twice, but it ends once. */
export const close = () => (ending ??= end())

const leave = () => void close().finally(() => process.exit())
process.on('SIGINT', leave).on('SIGTERM', leave)
