/** What the phone's shell says about the device. */
interface DeviceInformation {
  /** "Android", "iOS" ... */
  platform: string
  model: string
  /** The version of the operating system. */
  version: string
  /** The version of the shell itself. */
  shell: string
  /** Identifies this device. */
  uuid?: string
}

declare global {
  /** What the phone's shell offers. Each facility declares its own member next to the code that uses it. */
  interface VelmoraShell {
    device?: DeviceInformation
    preferredLanguage?: () => Promise<string>
    /** Resolves when the device's own facilities are ready. */
    ready?: Promise<void>
  }

  interface Window {
    /** Set by the phone's shell. Browsers don't have it. */
    velmoraShell?: VelmoraShell
  }
}

/** Undefined without a shell, or without a page. */
export const shell = (): VelmoraShell | undefined => globalThis.window?.velmoraShell

export const deviceInformation = () => shell()?.device ?? null

export const userAgent = () => globalThis.navigator?.userAgent ?? ''

/** The phone's language ("fi-FI"). Empty if no shell reports it. */
export const preferredLanguage = async () => (await shell()?.preferredLanguage?.()) ?? ''

/** Resolves at once in a browser without a shell. */
export const whenDeviceReady = async () => shell()?.ready
