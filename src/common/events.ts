type Listener = (...values: never[]) => void

/** Broadcasts: every listener of a name is called, in the order in which they began to listen. */
export class EventBus {
  #listeners = new Map<string, Listener[]>()

  /** Listens to a message; the answer ends the listening. */
  on<V extends unknown[]>(name: string, listener: (...values: V) => void): () => void {
    this.#listeners.set(name, [...(this.#listeners.get(name) ?? []), listener as unknown as Listener])
    return () => this.off(name, listener)
  }

  off<V extends unknown[]>(name: string, listener: (...values: V) => void) {
    const rest = (this.#listeners.get(name) ?? []).filter(
      (known) => known !== (listener as unknown as Listener),
    )
    if (rest.length) this.#listeners.set(name, rest)
    else this.#listeners.delete(name)
  }

  fire(name: string, ...values: unknown[]) {
    for (const listener of this.#listeners.get(name) ?? []) listener(...(values as never[]))
  }

  /** Ends all listening; for tests, which start anew. */
  clear() {
    this.#listeners.clear()
  }
}

/** Questions that one module answers: a later handler replaces the earlier one, without one the answer is undefined. */
class RequestBus {
  #handlers = new Map<string, (...values: never[]) => unknown>()

  setHandler<V extends unknown[]>(name: string, handler: (...values: V) => unknown) {
    this.#handlers.set(name, handler)
  }

  request<T = unknown>(name: string, ...values: unknown[]): T | undefined {
    return this.#handlers.get(name)?.(...(values as never[])) as T | undefined
  }
}

/** What has happened, for all rooms: "login", "logout", "global:focus", "network:offline", "cache:save:stop:visits/5" ... */
export const vent = new EventBus()

/** Requests to the page as a whole: "login" and "logout" ask for it, "logout:complete" tells that it is done. */
export const pageEvents = new EventBus()

/** Messages about the menus: "menu", "mobile:menu", "gesture:swipe". */
export const globalChannel = new EventBus()

export const reqres = new RequestBus()
