import { shell } from './device'

declare global {
  interface VelmoraShell {
    freeDiskSpace?: () => Promise<number>
  }
}

/** Free space of the phone's disk in kB; null where no shell tells it. */
export const freeDiskSpace = async () => (await shell()?.freeDiskSpace?.()) ?? null

/** What the app's storage takes and may take, in bytes; null where the browser doesn't tell it. */
export async function storageEstimate(): Promise<{ usage: number; quota: number } | null> {
  const storage = (globalThis.navigator as Partial<Navigator> | undefined)?.storage
  if (!storage?.estimate) return null
  const { usage = 0, quota = 0 } = await storage.estimate()
  return { usage, quota }
}

/** Asks the browser not to clear the app's storage by itself when the device runs full. */
export async function protectStorage() {
  const storage = (globalThis.navigator as Partial<Navigator> | undefined)?.storage
  await storage?.persist?.()
}
