/** What the phone's shell tells of the device. Without a shell (any browser) there is nothing to tell. */
export interface DeviceInformation {
  /** "Android", "iOS" ... */
  platform: string
  model: string
  /** Version of the operating system. */
  version: string
  /** Version of the shell itself. */
  shell: string
}

declare global {
  interface Window {
    /** Put there by the phone's shell. */
    velmoraShell?: { device?: DeviceInformation; preferredLanguage?: () => Promise<string> }
  }
}

export const deviceInformation = (): DeviceInformation | null =>
  (typeof window === 'undefined' ? undefined : window.velmoraShell?.device) ?? null

export const userAgent = () => (typeof navigator === 'undefined' ? '' : (navigator.userAgent ?? ''))

/** The language that the phone is set to ("fi-FI"), empty where no shell tells it. */
export const preferredLanguage = async () =>
  (typeof window === 'undefined' ? undefined : await window.velmoraShell?.preferredLanguage?.()) ?? ''
