import { runInAction } from 'mobx'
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
import { trackIntercomEvent } from '../common/trackIntercomEvent'
import { vl } from '../common/vl'
import { getClientSummaries } from '../model/sharedData'
import { track, trackPage } from '../platform/analytics'
import { markFeaturesSeen } from '../ui/features'
import { regions } from '../ui/regions'
import { clearAll, showError } from '../ui/toasts'
import { askForScreen, openScreen, showLoadFailure } from './openScreen'
import { routes, type Route } from './routes'
import { vlAppContainer } from './vlAppContainer'

declare module '../common/vl' {
  interface Vl {
    router?: Router
  }
}

const table = routes.flatMap((route) =>
  route.patterns.map((pattern) => ({ route, match: compilePattern(pattern) })),
)

/** What belongs to an address for a role; undefined when no route knows the address. */
export function findRoute(fragment: string, role: string | null) {
  for (const { route, match } of table) {
    const values = match(fragment)
    if (!values) continue
    const chosen: Route = { ...route, ...route.choose?.(values, role) }
    return { ...chosen, options: chosen.options?.(values) }
  }
  return undefined
}

/** On the phone, what a screen holds back is written before another one comes. */
function keepHeldData(to: string) {
  if (!vl.phoneApp) return
  reqres.request('storage:cache')
  track('router', 'navigate', { label: to })
}

function dropChanges() {
  dirtyState.clear()
  runInAction(() => (vl.canBeDirtied = null))
}

/** Maps the address of the signed-in application to a screen, by role. */
export class Router {
  /** The page that the user is about to leave. */
  #address = ''

  constructor() {
    hashHistory.addTable((fragment) => this.#open(fragment))
  }

  /** Goes to an address. With unsaved changes the user is asked first. */
  async navigate(to: string, options: NavigateOptions = {}) {
    trackPage(to)
    keepHeldData(to)
    trackIntercomEvent('update')
    // Going where one is changes nothing, so an open edit screen keeps its guard.
    if (cleanFragment(to) === hashHistory.fragment) return
    const answer = mayLeave()
    if (answer !== true && !(await answer)) return
    if (options.trigger) {
      dropChanges()
      runInAction(() => (regions.isLoading = true))
    }
    hashHistory.navigate(to, options)
    clearAll()
  }

  /** Records a tab change in the address; asks only when told to. */
  async navigateTab(to: string, options: NavigateOptions = {}, checkDirty = false) {
    keepHeldData(to)
    if (checkDirty && vl.dirty) {
      if (!(await mayLeave())) return
      dropChanges()
    }
    hashHistory.navigate(to, options)
  }

  /** The first screen of each role. */
  home = ({ resetDay }: { resetDay?: boolean } = {}) => {
    if (!vlAppContainer.checkAccess(undefined, true)) return
    this.activateMenu('#menu_home', 'visits')
    if (vl.userRole === EUserRoleContact) void this.#openOwnClient()
    else if (vl.userRole === EUserRoleCarer || vl.phoneApp) void openScreen('day', { resetDay })
    else if (vl.userRole === EUserRoleSystemAdmin) void openScreen('systemAdminHome')
    else if (vl.userRole === EUserRoleEnquiryAdmin) void openScreen('clientCompactCreate')
    else if (vl.user.initialize) void openScreen('userInitialize')
    else void openScreen('home')
  }

  /** Marks the active item of the menus; the label names the title of the carer's bar. */
  activateMenu(item: string, label?: string) {
    globalChannel.fire('menu', item, label)
  }

  #open(fragment: string) {
    if (vl.user.id && this.#address) markFeaturesSeen(this.#address)
    this.#address = location.href
    runInAction(() => (regions.fullWidth = false))
    if (!fragment) {
      this.home()
      return true
    }
    const route = findRoute(fragment, vl.userRole)
    if (route) this.#enter(route)
    return Boolean(route)
  }

  #enter({ roles, property, screen, options, fullScreen, menu, canFailToSave }: FoundRoute) {
    if (roles && !vlAppContainer.checkAccess(roles)) return
    if (property && !isPropertyEnabled(property)) {
      runInAction(() => (regions.isLoading = false))
      return
    }
    if (menu) this.activateMenu(...menu)
    if (canFailToSave) runInAction(() => (vl.canBeDirtied = vl.user))
    void openScreen(screen, options, fullScreen)
  }

  /** A client's contact person has no home but the client's page. */
  async #openOwnClient() {
    const isWanted = askForScreen()
    try {
      const first = (await getClientSummaries()).at(0)
      if (!isWanted()) return
      // In the place of this address, so that the way back doesn't lead here again.
      if (first) return await this.navigate(`people/clients/${first.id}`, { trigger: true, replace: true })
      runInAction(() => (regions.isLoading = false))
      showError(t('contacts.you have no access to any client'))
    } catch {
      if (isWanted()) showLoadFailure()
    }
  }
}

type FoundRoute = NonNullable<ReturnType<typeof findRoute>>
