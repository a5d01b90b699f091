import { dirtyState } from '../dirty'
import { mayLeave } from './leaving'
import { cleanFragment } from './patterns'

export interface NavigateOptions {
  /** True opens the screen of the new address; false only changes the address. */
  trigger?: boolean
  /** The new address replaces the current one in the browser's history. */
  replace?: boolean
}

/** Opens the screen of a fragment. Returns false if it knows none. */
type RouteTable = (fragment: string) => boolean

/** What the browser stores with each entry of its history. */
interface Entry {
  /** The entry's position among those of this page. */
  place: number
  hasPrevious?: boolean
}

/** The part of the address after "#", shared by the public and the main route table. */
class HashHistory {
  fragment = ''
  started = false
  /** Counts the screens that were opened. */
  #screen = 0
  #tables: RouteTable[] = []
  #place = 0

  /** Set by the phone: lets what covers the screen have the browser's back button. Returns whether it has taken it. */
  takeBack = () => false

  /** Tables that are added later are asked first. */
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

  /** Shows the screen of the current address. */
  run() {
    this.#screen++
    return this.#tables.some((table) => table(this.fragment))
  }

  /** For answers that come late: the returned function tells whether the user is still on this screen. */
  watch() {
    const screen = this.#screen
    return () => screen === this.#screen
  }

  /** Goes to an address. Returns false, and does nothing, if it is already open. */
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

  /** Returns to where the user came from, or to the home screen if the page was opened at this address. */
  back() {
    if ((history.state as Partial<Entry> | null)?.hasPrevious) history.back()
    else this.navigate('', { trigger: true, replace: true })
  }

  /** The browser has changed the address, through its back button or a typed one. Asks about unsaved changes first. */
  async #follow() {
    const fragment = this.#read()
    if (fragment === this.fragment) return
    const place = this.#placeNow()
    const steps = place - this.#place
    if (steps < 0 && this.takeBack()) {
      history.go(-steps)
      return
    }
    // Half-typed text counts once its field loses the focus, which the browser's back button doesn't cause.
    const field = document.activeElement as HTMLElement | null
    field?.blur()
    const answer = mayLeave()
    if (answer !== true) {
      // If the user stays, typing continues in the same field.
      field?.focus({ preventScroll: true })
      // Until the user has answered, the address must match the screen that is still open.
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

  /** The position of the current entry. An entry that the browser has created itself gets the next number. */
  #placeNow() {
    const known = (history.state as Partial<Entry> | null)?.place
    if (known !== undefined) return known
    const place = this.started ? this.#place + 1 : 0
    const entry: Entry = { ...(history.state as object | null), place, hasPrevious: this.started }
    history.replaceState(entry, '', location.href)
    return place
  }

  #read() {
    // `location.hash` may decode characters, so read them from the full address.
    return cleanFragment(location.href.split('#').slice(1).join('#'))
  }
}

export const hashHistory = new HashHistory()
