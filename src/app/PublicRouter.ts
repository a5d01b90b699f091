import { hashHistory, type NavigateOptions } from '../common/navigation/HashHistory'
import { compilePattern } from '../common/navigation/patterns'
import { vl } from '../common/vl'
import { trackPage } from '../platform/analytics'
import { openScreen } from './openScreen'

/** The addresses that need no sign-in. Once a user is signed in, the main router's table is asked first. */
class PublicRouter {
  #table = [
    [compilePattern(''), () => this.login()],
    [compilePattern('rp'), () => this.lostPass()],
    [compilePattern('rp/new/:key'), (key?: string) => this.newUser(key)],
    [compilePattern('rp/:key'), (key?: string) => this.lostPass(key)],
    [compilePattern('rpSent'), () => this.login('resetSent')],
    [compilePattern('reset'), () => this.login('reset')],
    [compilePattern('*path(?*queryString)'), () => (vl.router ? vl.router.home() : this.login())],
  ] as const

  constructor() {
    hashHistory.addTable((fragment) => {
      for (const [match, open] of this.#table) {
        const values = match(fragment)
        if (!values) continue
        open(values[0])
        return true
      }
      return false
    })
  }

  navigate(to: string, options?: NavigateOptions) {
    trackPage(to)
    hashHistory.navigate(to, options)
  }

  login(state?: 'reset' | 'resetSent') {
    // After a password reset, the address stays the same even when the user has signed in.
    if (vl.user.id) vl.router?.home()
    else void openScreen('signIn', { state })
  }

  lostPass(resetKey?: string) {
    void openScreen('lostPassword', { resetKey, newUser: false })
  }

  newUser(resetKey?: string) {
    void openScreen('lostPassword', { resetKey, newUser: true })
  }
}

export const publicRouter = new PublicRouter()
