import { dirtyState } from '../dirty'
import { mayLeave } from './leaving'
import { cleanFragment } from './patterns'

export interface NavigateOptions {
  /** True opens the screen of the new address; false only records it in the address. */
  trigger?: boolean
  /** The new address takes the place of the present one in the browser's history. */
  replace?: boolean
}

/** Opens the screen of a fragment; false when it knows none. */
type RouteTable = (fragment: string) => boolean

/** What the browser keeps with each entry of its history. */
interface Entry {
  /** The entry's number among those of this page. */
  place: number
  hasPrevious?: boolean
}

/** The address behind the "#", shared by the public and the main route table. */
class HashHistory {
  fragment = ''
  started = false
  #tables: RouteTable[] = []
  #place = 0

  /** A table added later is asked first. */
  addTable(table: RouteTable) {
    this.#tables.unshift(table)
  }

  start() {
    if (this.started) return
    this.fragment = this.#read()
    this.#place = this.#placeNow()
    this.started = true
    window.addEventListener('hashchange', () => void this.#follow())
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
    else history.pushState({ hasPrevious: true, place: ++this.#place } satisfies Entry, '', address)
    if (trigger) this.run()
    return true
  }

  /** Back to where the user came from; home when the page was opened at this address. */
  back() {
    if ((history.state as Partial<Entry> | null)?.hasPrevious) history.back()
    else this.navigate('', { trigger: true, replace: true })
  }

  /** The browser has changed the address by itself: its back button, or a typed one. Unsaved changes are asked about. */
  async #follow() {
    const fragment = this.#read()
    if (fragment === this.fragment) return
    const place = this.#placeNow()
    // What is half typed counts once its field is left, and the browser's back button leaves none.
    const field = document.activeElement as HTMLElement | null
    field?.blur()
    const answer = mayLeave()
    if (answer !== true) {
      // There the keyboard goes on when the user stays.
      field?.focus({ preventScroll: true })
      // Until the answer the address is again that of the screen that still shows.
      const steps = place - this.#place
      history.go(-steps)
      if (!(await answer)) return
      dirtyState.drop()
      history.go(steps)
      return
    }
    this.#place = place
    this.fragment = fragment
    this.run()
  }

  /** The number of the present entry. One that the browser has made itself gets the next. */
  #placeNow() {
    const known = (history.state as Partial<Entry> | null)?.place
    if (known !== undefined) return known
    const place = this.started ? this.#place + 1 : 0
    const entry: Entry = { ...(history.state as object | null), place, hasPrevious: this.started }
    history.replaceState(entry, '', location.href)
    return place
  }

  #read() {
    // The browser's own reading of the hash decodes nothing, so an encoded character stays what it is.
    return cleanFragment(location.href.split('#').slice(1).join('#'))
  }
}

export const hashHistory = new HashHistory()
