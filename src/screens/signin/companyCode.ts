import { normalizeRoot } from '../../common/backendRoot'
import { request, RequestError } from '../../common/http'

/** Stands for the back end that needs no code. */
export const defaultCompanyCode = 'app'

/** The organisations' back ends are the hosts of this domain. Without it the page's own origin is the only one. */
const ETenantBackendDomain = import.meta.env.VITE_TENANT_BACKEND_DOMAIN ?? ''
/** "true" in a build for trials in a local network: PINs and health data then travel unprotected. */
const mayUsePlainHttp = import.meta.env.VITE_ALLOW_PLAIN_HTTP === 'true'

export const companyCode = () => localStorage.getItem('backendName') ?? ''

export const isDefaultCode = (code: string) => !code.trim() || code === defaultCompanyCode

const isThisMachine = (host = '') => /^(localhost|127(\.\d+){3}|\[::1\])$/.test(host)

function parseAddress(text: string) {
  try {
    return new URL(text)
  } catch {
    return null
  }
}

/** The address of the back end that a company code stands for; null if the code is invalid. */
export function rootOfCompanyCode(code: string, domain = ETenantBackendDomain): string | null {
  if (/^https?:\/\//i.test(code)) {
    const address = parseAddress(code)
    const isSafe = address?.protocol === 'https:' || isThisMachine(address?.hostname) || mayUsePlainHttp
    return address && isSafe ? normalizeRoot(address.origin + address.pathname) : null
  }
  if (!domain) return isDefaultCode(code) ? location.origin : null
  const host = isDefaultCode(code) ? defaultCompanyCode : code
  return /^[a-z\d]([a-z\d.-]*[a-z\d])?$/i.test(host) ? normalizeRoot(`https://${host}.${domain}`) : null
}

export function storeCompanyCode(code: string, root: string) {
  localStorage.setItem('backendName', code)
  localStorage.setItem('vlBackend', root)
}

/** A working back end answers sooner. */
const PROBE_TIMEOUT_MS = 15_000

/** Switches to the back end of the code if it answers. Otherwise returns why not and changes nothing. */
export async function changeBackend(
  code: string,
  signal?: AbortSignal,
): Promise<'changed' | 'no network' | 'not found'> {
  const root = rootOfCompanyCode(code)
  if (!root) return 'not found'
  try {
    await request(`${root}/login`, {
      method: 'OPTIONS',
      credentials: 'none',
      expect: 'text',
      timeout: PROBE_TIMEOUT_MS,
      signal,
    })
  } catch (error) {
    return error instanceof RequestError && error.status === 0 ? 'no network' : 'not found'
  }
  storeCompanyCode(code, root)
  return 'changed'
}
