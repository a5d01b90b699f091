import { shell } from './device'

interface Transfer {
  /** The name of the form field that holds the file. */
  field: string
  fileName: string
  type: string
  headers: Record<string, string>
}

type TransferProgress = Pick<ProgressEvent, 'loaded' | 'total' | 'lengthComputable'>

declare global {
  interface VelmoraShell {
    /** Posts a file on the phone as a form. Returns the body of the answer. */
    sendFile?: (
      file: string,
      address: string,
      transfer: Transfer,
      onProgress: (progress: TransferProgress) => void,
    ) => Promise<string>
  }
}

/** Sends a file on the phone that the page can't read. */
export const sendFile: NonNullable<VelmoraShell['sendFile']> = async (...transfer) => {
  const send = shell()?.sendFile
  if (!send) throw new Error('This device sends no files')
  return send(...transfer)
}
