import { shell } from './device'

declare global {
  interface VelmoraShell {
    freeDiskSpace?: () => Promise<number>
  }
}

/** The free space on the phone's disk in kB; null if no shell reports it. */
export const freeDiskSpace = async () => (await shell()?.freeDiskSpace?.()) ?? null

/** How much storage the app uses and may use, in bytes; null if the browser doesn't say. */
export async function storageEstimate(): Promise<{ usage: number; quota: number } | null> {
  const storage = (globalThis.navigator as Partial<Navigator> | undefined)?.storage
  if (!storage?.estimate) return null
  const { usage = 0, quota = 0 } = await storage.estimate()
  return { usage, quota }
}

/** Asks the browser not to delete the app's data when the device runs full. */
export async function protectStorage() {
  const storage = (globalThis.navigator as Partial<Navigator> | undefined)?.storage
  await storage?.persist?.()
}
