import { shell } from './device'

interface Transfer {
  /** Name of the form field that holds the file. */
  field: string
  fileName: string
  type: string
  headers: Record<string, string>
}

type TransferProgress = Pick<ProgressEvent, 'loaded' | 'total' | 'lengthComputable'>

declare global {
  interface VelmoraShell {
    /** Posts a file of the phone as a form; answers the body of the answer. */
    sendFile?: (
      file: string,
      address: string,
      transfer: Transfer,
      onProgress: (progress: TransferProgress) => void,
    ) => Promise<string>
  }
}

/** The phone's way to send a file that the page can't read. */
export const sendFile: NonNullable<VelmoraShell['sendFile']> = async (...transfer) => {
  const send = shell()?.sendFile
  if (!send) throw new Error('This device sends no files')
  return send(...transfer)
}
