export type UploadProgress = Pick<ProgressEvent, 'loaded' | 'total' | 'lengthComputable'>

export interface Call {
  method: string
  headers: Record<string, string>
  body?: BodyInit
  signal: AbortSignal
}

/** Works like `fetch`, but also reports the progress of the upload, which `fetch` can't. */
export function upload(url: string, call: Call, onProgress: (progress: UploadProgress) => void) {
  return new Promise<Response>((resolve, reject) => {
    const ended = () => reject(new DOMException('The upload was ended', 'AbortError'))
    if (call.signal.aborted) return ended()
    const sender = new XMLHttpRequest()
    sender.open(call.method, url)
    sender.responseType = 'blob'
    for (const [name, value] of Object.entries(call.headers)) sender.setRequestHeader(name, value)
    sender.upload.onprogress = onProgress
    sender.onload = () => {
      const headers = new Headers()
      for (const line of sender.getAllResponseHeaders().trim().split(/\r\n/)) {
        const at = line.indexOf(':')
        if (at > 0) headers.append(line.slice(0, at), line.slice(at + 1).trim())
      }
      const { status, statusText } = sender
      resolve(
        new Response(status === 204 ? null : (sender.response as Blob), { status, statusText, headers }),
      )
    }
    sender.onerror = () => reject(new TypeError('No answer'))
    sender.onabort = ended
    call.signal.addEventListener('abort', () => sender.abort())
    sender.send(call.body as XMLHttpRequestBodyInit)
  })
}
