/** Free space of the phone's disk in kB; null where no shell tells it. */
export const freeDiskSpace = async (): Promise<number | null> =>
  (typeof window === 'undefined' ? undefined : await window.velmoraShell?.freeDiskSpace?.()) ?? null

/** What the app's storage takes and may take, in bytes; null where the browser doesn't tell it. */
export async function storageEstimate(): Promise<{ usage: number; quota: number } | null> {
  const storage = (globalThis.navigator as Partial<Navigator> | undefined)?.storage
  if (!storage?.estimate) return null
  const { usage = 0, quota = 0 } = await storage.estimate()
  return { usage, quota }
}
