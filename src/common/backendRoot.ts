import { vl } from './vl'

/** An address in one spelling: host in lower case, no closing slash. */
export function normalizeRoot(root: string) {
  const [, start, rest] = /^(https?:\/\/[^/]*)(.*)$/i.exec(root.trim()) ?? ['', '', root.trim()]
  return (start.toLowerCase() + rest).replace(/\/+$/, '')
}

/** The folder in which this page lies: "" at the root of the site. @public */
export const getLocationPathname = () => location.pathname.slice(0, location.pathname.lastIndexOf('/'))

const pageOrigin = () => (typeof location === 'undefined' ? '' : location.origin)

declare global {
  /** Gateway of a browser build; an unfilled placeholder of the build counts as none. */
  var vlApiGateway: string | undefined
}

/** The back end in force, as a full address without a closing slash. */
export function backendRoot() {
  const chosen = vl.phoneApp
    ? localStorage.getItem('vlBackend')
    : globalThis.vlApiGateway?.startsWith('${')
      ? ''
      : globalThis.vlApiGateway
  return normalizeRoot(chosen || pageOrigin())
}

export const isBelow = (address: string, root: string) => address === root || address.startsWith(`${root}/`)

/** Whether an address belongs to the origin that served this page; only there do cookies travel. */
export const isOwnOrigin = (address: string) => isBelow(address, pageOrigin())
