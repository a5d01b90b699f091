type Listener = (...values: any[]) => void

/** The messages of a bus by name, each with the types of its values. */
type Messages<M> = { [N in keyof M]: unknown[] }

/** Calls all listeners of a message, in the order in which they started listening. */
export class EventBus<M extends Messages<M>> {
  #listeners = new Map<keyof M, Listener[]>()

  /** Listens to a message. Returns a function that stops listening. */
  on<N extends keyof M>(name: N, listener: (...values: M[N]) => void): () => void {
    this.#listeners.set(name, [...(this.#listeners.get(name) ?? []), listener])
    return () => this.off(name, listener)
  }

  off<N extends keyof M>(name: N, listener: (...values: M[N]) => void) {
    const rest = (this.#listeners.get(name) ?? []).filter((known) => known !== listener)
    if (rest.length) this.#listeners.set(name, rest)
    else this.#listeners.delete(name)
  }

  fire<N extends keyof M>(name: N, ...values: M[N]) {
    for (const listener of this.#listeners.get(name) ?? []) listener(...values)
  }

  /** Removes all listeners, so that each test starts afresh. */
  clear() {
    this.#listeners.clear()
  }
}

type Handler = (...values: any[]) => unknown

/** Questions that one module answers. The latest handler counts; without one the answer is undefined. */
class RequestBus<R extends { [N in keyof R]: Handler }> {
  #handlers = new Map<keyof R, Handler>()

  setHandler<N extends keyof R>(name: N, handler: R[N]) {
    this.#handlers.set(name, handler)
  }

  request<N extends keyof R>(name: N, ...values: Parameters<R[N]>): ReturnType<R[N]> | undefined {
    return this.#handlers.get(name)?.(...values) as ReturnType<R[N]> | undefined
  }
}

/**
 * The messages of `vent`, with their values. Folders above add their own next to the code that fires them:
 *
 *     declare module '../common/events' { interface Events { 'teams:loaded': [] } }
 */
export interface Events {
  login: [change?: { userChanged?: boolean }]
  logout: []
  'login:requestOnlineLogin': []
  'login:lockScreenActive': []
  'request:forbidden': [reason: string]
  /** A user's change may be stored although no answer says so: what is on the screen may be out of date. */
  'request:unclear': []
  'network:offline': [reason?: unknown]
  'network:success': []
  /** The device was offline until now. */
  'network:back': []
  'global:focus': []
  'global:blur': []
  'debug:error': [message: string]
  'data:fetchStarted': []
  'data:fetchCleared': []
  'data:fetchErrored': []
}

export interface PageEvents {
  login: []
  logout: [options?: { reload?: boolean }]
  'logout:complete': []
  'global:focus': []
  'global:blur': []
  'storage:quotaExceeded': []
}

export interface MenuEvents {}

/** The questions that `reqres` answers. */
export interface Requests {
  'login:isUnderWay': () => boolean
  /** Whether the lock screen covers the page. */
  'login:isLocked': () => boolean
  'cache:clear': () => boolean
  'storage:cache': () => { managers: number; dirty: string[] }
  'data:beginFetch': (count: number) => number
  'data:endFetch': (count: number) => number
  'data:fetchError': (count: number) => number
  'data:clearFetchError': (count: number) => number
}

/** Tells all parts of the app what has happened. */
export const vent = new EventBus<Events>()

/** Requests to the page as a whole: "login" and "logout" ask for it, "logout:complete" says that it is done. */
export const pageEvents = new EventBus<PageEvents>()

/** Messages about the menus. */
export const globalChannel = new EventBus<MenuEvents>()

export const reqres = new RequestBus<Requests>()
