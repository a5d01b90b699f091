/** What the phone's shell tells of the device. Without a shell (any browser) there is nothing to tell. */
export interface DeviceInformation {
  /** "Android", "iOS" ... */
  platform: string
  model: string
  /** Version of the operating system. */
  version: string
  /** Version of the shell itself. */
  shell: string
  /** Tells this device from others. */
  uuid?: string
}

declare global {
  interface Window {
    /** Put there by the phone's shell. */
    velmoraShell?: {
      device?: DeviceInformation
      preferredLanguage?: () => Promise<string>
      /** Resolves when the device's own facilities can be used. */
      ready?: Promise<void>
      /** Free space of the disk in kB. */
      freeDiskSpace?: () => Promise<number>
    }
  }
}

export const deviceInformation = (): DeviceInformation | null =>
  (typeof window === 'undefined' ? undefined : window.velmoraShell?.device) ?? null

export const userAgent = () => (typeof navigator === 'undefined' ? '' : (navigator.userAgent ?? ''))

/** The language that the phone is set to ("fi-FI"), empty where no shell tells it. */
export const preferredLanguage = async () =>
  (typeof window === 'undefined' ? undefined : await window.velmoraShell?.preferredLanguage?.()) ?? ''

/** In a browser without a shell nobody has to wait. */
export const whenDeviceReady = async () => window.velmoraShell?.ready
