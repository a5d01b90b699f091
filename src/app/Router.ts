import { runInAction } from 'mobx'
import {
  EUserRoleCarer,
  EUserRoleContact,
  EUserRoleEnquiryAdmin,
  EUserRoleSystemAdmin,
} from '../common/constants'
import { dirtyState } from '../common/dirty'
import { globalChannel, reqres } from '../common/events'
import { Logger } from '../common/logger'
import { hashHistory, type NavigateOptions } from '../common/navigation/HashHistory'
import { mayLeave } from '../common/navigation/leaving'
import { cleanFragment } from '../common/navigation/patterns'
import { isPropertyEnabled } from '../common/properties'
import { trackIntercomEvent } from '../common/trackIntercomEvent'
import { vl } from '../common/vl'
import { track, trackPage } from '../platform/analytics'
import { markFeaturesSeen } from '../ui/features'
import { regions } from '../ui/regions'
import { clearAll } from '../ui/toasts'
import { checkAccess } from './access'
import { findRoute, type FoundRoute } from './findRoute'
import { isScreenMissing, isScreenShown, openScreen } from './openScreen'
import { screens } from './screens'

declare module '../common/vl' {
  interface Vl {
    router?: Router
  }
}

/** On the phone, writes what a screen still holds back before another one opens. */
function keepHeldData(to: string, options: NavigateOptions) {
  const held = vl.phoneApp ? reqres.request('storage:cache') : undefined
  if (vl.phoneApp) track('router', 'navigate', { label: to })
  Logger.log(`To "${to}" ${JSON.stringify({ ...options, held })}`)
}

/** Opens the screen for an address of the signed-in app, depending on the role. */
export class Router {
  /** The address of the page that the user is about to leave. */
  #address = ''

  constructor() {
    hashHistory.addTable((fragment) => this.#open(fragment))
  }

  /** Goes to an address, after asking about unsaved changes. */
  async navigate(to: string, options: NavigateOptions = {}) {
    trackPage(to)
    keepHeldData(to, options)
    trackIntercomEvent('update')
    // Going to the current address changes nothing, so an open edit screen keeps its guard.
    if (cleanFragment(to) === hashHistory.fragment) {
      if (!options.trigger || !isScreenMissing()) return
      // The screen failed to load, and the user is trying again.
      clearAll()
      hashHistory.run()
      return
    }
    const answer = mayLeave()
    if (answer !== true && !(await answer)) return
    if (options.trigger) {
      dirtyState.drop()
      runInAction(() => (regions.isLoading = true))
    }
    hashHistory.navigate(to, options)
    clearAll()
  }

  /** Records a change of tab in the address. It asks about unsaved changes only if `checkDirty` is set. */
  async navigateTab(to: string, options: NavigateOptions = {}, checkDirty = false) {
    keepHeldData(to, options)
    if (checkDirty && vl.dirty) {
      if (!(await mayLeave())) return
      dirtyState.drop()
    } else dirtyState.stopWarning()
    hashHistory.navigate(to, options)
  }

  /** Whether this page has the screen for an address. Don't show a button to a missing one. */
  hasScreen(to: string) {
    const route = findRoute(to, vl.userRole)
    return Boolean(route && screens[route.screen])
  }

  /** Opens the first screen for the user's role. */
  home = ({ resetDay }: { resetDay?: boolean } = {}) => {
    if (!checkAccess(undefined, true)) return
    this.activateMenu('#menu_home', 'visits')
    if (vl.userRole === EUserRoleContact) void openScreen('contactHome')
    else if (vl.userRole === EUserRoleCarer || vl.phoneApp) void openScreen('day', { resetDay })
    else if (vl.userRole === EUserRoleSystemAdmin) void openScreen('systemAdminHome')
    else if (vl.userRole === EUserRoleEnquiryAdmin) void openScreen('clientCompactCreate')
    else if (vl.user.initialize) void openScreen('userInitialize')
    else void openScreen('home')
  }

  /** Marks the active menu item. The label is the key of the title in the carer's bar. */
  activateMenu(item: string, label?: string) {
    globalChannel.fire('menu', item, label)
  }

  #open(fragment: string) {
    if (vl.user.id && this.#address) markFeaturesSeen(this.#address)
    this.#address = location.href
    if (!fragment) {
      this.home()
      return true
    }
    const route = findRoute(fragment, vl.userRole)
    if (route) this.#enter(route)
    return Boolean(route)
  }

  #enter({ roles, property, screen, options, fullScreen, menu, canFailToSave }: FoundRoute) {
    if (roles && !checkAccess(roles)) return
    if (property && !isPropertyEnabled(property)) {
      runInAction(() => (regions.isLoading = false))
      // Stay on the current screen. Right after a sign-in there is none.
      if (!isScreenShown()) this.home()
      return
    }
    if (menu) this.activateMenu(...menu)
    if (canFailToSave) runInAction(() => (vl.canBeDirtied = vl.user))
    // The types have checked each entry of the route table, so these options belong to this screen.
    void openScreen(screen, options as never, fullScreen)
  }
}
