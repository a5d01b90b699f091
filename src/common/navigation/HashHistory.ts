import { cleanFragment } from './patterns'

export interface NavigateOptions {
  /** True opens the screen of the new address; false only records it in the address. */
  trigger?: boolean
  /** The new address takes the place of the present one in the browser's history. */
  replace?: boolean
}

/** Opens the screen of a fragment; false when it knows none. */
type RouteTable = (fragment: string) => boolean

/** The address behind the "#", shared by the public and the main route table. */
export class HashHistory {
  fragment = ''
  started = false
  #tables: RouteTable[] = []

  /** A table added later is asked first. */
  addTable(table: RouteTable) {
    this.#tables.unshift(table)
  }

  start() {
    if (this.started) return
    this.started = true
    this.fragment = this.#read()
    window.addEventListener('hashchange', () => {
      const fragment = this.#read()
      if (fragment === this.fragment) return
      this.fragment = fragment
      this.run()
    })
    this.run()
  }

  /** Shows the screen of the present address. */
  run() {
    return this.#tables.some((table) => table(this.fragment))
  }

  /** Going to the address that is already open does nothing; false tells so. */
  navigate(to: string, { trigger = false, replace = false }: NavigateOptions = {}) {
    const fragment = cleanFragment(to)
    if (fragment === this.fragment) return false
    this.fragment = fragment
    const address = `${location.pathname}${location.search}#${fragment}`
    if (replace) history.replaceState(history.state, '', address)
    else history.pushState({ hasPrevious: true }, '', address)
    if (trigger) this.run()
    return true
  }

  /** Back to where the user came from; home when the page was opened at this address. */
  back() {
    if ((history.state as { hasPrevious?: boolean } | null)?.hasPrevious) history.back()
    else this.navigate('', { trigger: true, replace: true })
  }

  #read() {
    // The browser's own reading of the hash decodes nothing, so an encoded character stays what it is.
    return cleanFragment(location.href.split('#').slice(1).join('#'))
  }
}

export const hashHistory = new HashHistory()
