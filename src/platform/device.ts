/** What the phone's shell tells of the device. */
interface DeviceInformation {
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
  /** What the phone's shell offers. Each facility declares its own member, beside the code that uses it. */
  interface VelmoraShell {
    device?: DeviceInformation
    preferredLanguage?: () => Promise<string>
    /** Resolves when the device's own facilities can be used. */
    ready?: Promise<void>
  }

  interface Window {
    /** Put there by the phone's shell; a browser has none. */
    velmoraShell?: VelmoraShell
  }
}

/** Without a shell, or without a page at all, nothing. */
export const shell = (): VelmoraShell | undefined => globalThis.window?.velmoraShell

export const deviceInformation = () => shell()?.device ?? null

export const userAgent = () => globalThis.navigator?.userAgent ?? ''

/** The language that the phone is set to ("fi-FI"), empty where no shell tells it. */
export const preferredLanguage = async () => (await shell()?.preferredLanguage?.()) ?? ''

/** In a browser without a shell nobody has to wait. */
export const whenDeviceReady = async () => shell()?.ready
