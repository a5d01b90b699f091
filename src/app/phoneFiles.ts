import { startTimer } from '../common/clock'

/** The service worker that keeps the files of the phone page on the device. A development server has none. */
const worker = import.meta.env.PROD ? (navigator as Partial<Navigator>).serviceWorker : undefined
const scope = '/phone'
const longestWait = 3000

/** Keeps the files of this build on the device, and looks whether there is a newer one. */
export function keepFiles() {
  worker?.register('/phoneWorker.js', { scope }).catch((error: unknown) => console.error(error))
}

/** A build that has come since the last start takes over before anything of the old one runs. */
export async function takeOverNewBuild() {
  const waiting = worker?.controller && (await worker.getRegistration(scope))?.waiting
  if (!waiting) return
  const hasTakenOver = await new Promise<boolean>((resolve) => {
    worker.addEventListener('controllerchange', () => resolve(true), { once: true })
    startTimer(() => resolve(false), longestWait)
    waiting.postMessage('takeOver')
  })
  if (!hasTakenOver) return
  location.reload()
  // Nothing may start on a page that is about to go.
  await new Promise(() => {})
}
