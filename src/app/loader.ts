/** The screen that shows until the app replaces it. */
const part = (id: string) => document.getElementById(id)

export function progress(step: number) {
  const bar = part('pgLoaderProgress')
  if (bar) bar.style.width = `${Math.min(Number.parseInt(bar.style.width, 10) + step, 100)}%`
}

export function setStatus(text: string) {
  const status = part('pgLoadStatus')
  if (status) status.textContent = text
}

export function setErrorStatus(error: unknown) {
  const line = part('pgLoadErrorMsg')
  if (line) line.textContent = `error: ${error instanceof Error ? error.message : String(error)}`
}

/** Shows an error on the loader. Once the app has replaced the loader, the app itself reports its errors. */
export function loadError(error: unknown) {
  const status = part('pgLoadStatus')
  if (!status) return
  status.hidden = true
  for (const id of ['pgLoadError', 'pgLoadErrorMsg']) part(id)!.hidden = false
  part('pgRetry')!.onclick = () => location.reload()
  setErrorStatus(error)
}
