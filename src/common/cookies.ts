const jar = () => (typeof document === 'undefined' ? '' : document.cookie)

export function getCookie(name: string) {
  for (const part of jar().split('; ')) {
    const at = part.indexOf('=')
    if (part.slice(0, at) !== name) continue
    const written = part.slice(at + 1).replace(/^"(.*)"$/, '$1')
    try {
      return decodeURIComponent(written)
    } catch {
      return written
    }
  }
  return ''
}

/** Sets a cookie that lasts for the given seconds, or until the browser closes. */
export function setCookie(name: string, value: string, seconds?: number) {
  const life = seconds === undefined ? '' : `; max-age=${seconds}`
  if (typeof document !== 'undefined')
    document.cookie = `${name}=${encodeURIComponent(value)}; path=/; SameSite=Strict${life}`
}

export function removeCookie(name: string) {
  if (typeof document !== 'undefined') document.cookie = `${name}=; path=/; max-age=0`
}
