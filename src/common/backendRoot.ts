import { vl } from './vl'

/** Writes an address in a single form: the host in lower case, no trailing slash. */
export function normalizeRoot(root: string) {
  const [, start, rest] = /^(https?:\/\/[^/]*)(.*)$/i.exec(root.trim()) ?? ['', '', root.trim()]
  return (start.toLowerCase() + rest).replace(/\/+$/, '')
}

/** The folder that contains this page: "" at the root of the site. @public */
export const getLocationPathname = () => location.pathname.slice(0, location.pathname.lastIndexOf('/'))

const pageOrigin = () => (typeof location === 'undefined' ? '' : location.origin)

declare global {
  /** The gateway of a browser build. A placeholder that the build hasn't filled in counts as none. */
  var vlApiGateway: string | undefined
}

/** The current back end, as a full address without a trailing slash. */
export function backendRoot() {
  const chosen = vl.phoneApp
    ? localStorage.getItem('vlBackend')
    : globalThis.vlApiGateway?.startsWith('${')
      ? ''
      : globalThis.vlApiGateway
  return normalizeRoot(chosen || pageOrigin())
}

export const isBelow = (address: string, root: string) => address === root || address.startsWith(`${root}/`)

/** Whether an address is on the origin that served this page. Cookies are only sent there. */
export const isOwnOrigin = (address: string) => isBelow(address, pageOrigin())
