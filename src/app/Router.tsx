import { runInAction } from 'mobx'
import { createElement } from 'react'
import {
  EUserRoleCarer,
  EUserRoleContact,
  EUserRoleEnquiryAdmin,
  EUserRoleSystemAdmin,
} from '../common/constants'
import { dirtyState } from '../common/dirty'
import { globalChannel, reqres } from '../common/events'
import { hashHistory, type NavigateOptions } from '../common/navigation/HashHistory'
import { mayLeave } from '../common/navigation/leaving'
import { cleanFragment, compilePattern } from '../common/navigation/patterns'
import { isPropertyEnabled } from '../common/properties'
import { t } from '../common/texts'
import { vl } from '../common/vl'
import { getClientSummaries } from '../model/sharedData'
import { trackPage } from '../platform/analytics'
import { regions, setContent } from '../ui/regions'
import { clearAll, showError } from '../ui/toasts'
import { vlAppContainer } from './vlAppContainer'
import { routes, type Route } from './routes'
import { screens } from './screens'
import { UnavailableScreen } from './UnavailableScreen'

declare module '../common/vl' {
  interface Vl {
    router?: Router
  }
}

const table = routes.flatMap((route) =>
  route.patterns.map((pattern) => ({ route, match: compilePattern(pattern) })),
)

/** Maps the address of the signed-in application to a screen, by role. */
export class Router {
  /** Only the latest request may reach the screen. */
  #latest = {}

  constructor() {
    hashHistory.addTable((fragment) => this.#open(fragment))
  }

  /** Goes to an address. With unsaved changes the user is asked first. */
  async navigate(to: string, options: NavigateOptions = {}) {
    trackPage(to)
    reqres.request('storage:cache')
    // Going where one is changes nothing, so an open edit screen keeps its guard.
    if (cleanFragment(to) === hashHistory.fragment) return
    const answer = mayLeave()
    if (answer !== true && !(await answer)) return
    if (options.trigger) {
      dirtyState.clear()
      runInAction(() => {
        vl.canBeDirtied = null
        regions.isLoading = true
      })
    }
    hashHistory.navigate(to, options)
    clearAll()
  }

  /** Records a tab change in the address; asks only when told to. */
  async navigateTab(to: string, options: NavigateOptions = {}, checkDirty = false) {
    reqres.request('storage:cache')
    if (checkDirty && vl.dirty) {
      if (!(await mayLeave())) return
      dirtyState.clear()
      runInAction(() => (vl.canBeDirtied = null))
    }
    hashHistory.navigate(to, options)
  }

  /** The first screen of each role. */
  home = ({ resetDay = false } = {}) => {
    if (!vlAppContainer.checkAccess(undefined, true)) return
    this.activateMenu('#menu_home', 'visits')
    if (vl.userRole === EUserRoleContact) void this.#openOwnClient()
    else if (vl.userRole === EUserRoleCarer || vl.phoneApp) void this.show('day', { resetDay })
    else if (vl.userRole === EUserRoleSystemAdmin) void this.show('systemAdminHome')
    else if (vl.userRole === EUserRoleEnquiryAdmin) void this.show('clientCompactCreate')
    else if (vl.user.initialize) void this.show('userInitialize')
    else void this.show('home')
  }

  /** Marks the active item of the menus; the label names the title of the carer's bar. */
  activateMenu(item: string, label?: string) {
    globalChannel.fire('menu', item, label)
  }

  /** Loads a screen and shows it, unless a later request has come meanwhile. */
  async show(name: string, options: Record<string, unknown> = {}, fullWidth = false) {
    const request = (this.#latest = {})
    const load = screens[name]
    try {
      const Screen = load ? (await load()).default : UnavailableScreen
      // A new key: the same screen with another record starts afresh.
      if (request === this.#latest)
        setContent(createElement(Screen, { ...options, key: ++shown }), { fullWidth })
    } catch (error) {
      if (request !== this.#latest) return
      runInAction(() => (regions.isLoading = false))
      console.error(error)
      showError(t('general.errors.error loading content'))
    }
  }

  #open(fragment: string) {
    runInAction(() => (regions.fullWidth = false))
    if (!fragment) {
      this.home()
      return true
    }
    for (const { route, match } of table) {
      const values = match(fragment)
      if (!values) continue
      this.#enter({ ...route, ...route.choose?.(values, vl.userRole) }, values)
      return true
    }
    return false
  }

  #enter({ roles, property, screen, options, fullScreen, menu }: Route, values: (string | undefined)[]) {
    if ((roles && !vlAppContainer.checkAccess(roles)) || (property && !isPropertyEnabled(property))) {
      runInAction(() => (regions.isLoading = false))
      return
    }
    if (menu) this.activateMenu(...menu)
    void this.show(screen, options?.(values), fullScreen)
  }

  async #openOwnClient() {
    try {
      const clients = await getClientSummaries()
      const first = clients.at(0)
      if (first) await this.navigate(`people/clients/${first.id}`, { trigger: true })
      else showError(t('contacts.you have no access to any client'))
    } catch {
      showError(t('general.errors.error loading content'))
    } finally {
      runInAction(() => (regions.isLoading = false))
    }
  }
}

let shown = 0
