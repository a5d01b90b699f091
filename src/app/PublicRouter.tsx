import { createElement } from 'react'
import { hashHistory, type NavigateOptions } from '../common/navigation/HashHistory'
import { compilePattern } from '../common/navigation/patterns'
import { vl } from '../common/vl'
import { trackPage } from '../platform/analytics'
import { setContent } from '../ui/regions'
import { showError } from '../ui/toasts'
import { t } from '../common/texts'
import { screens } from './screens'

/** The addresses that need no sign-in. Once somebody is signed in, the main router's table is asked first. */
export class PublicRouter {
  #latest = {}

  #table: [match: (fragment: string) => (string | undefined)[] | null, open: (key?: string) => void][] = [
    [compilePattern(''), () => this.login()],
    [compilePattern('rp'), () => this.lostPass()],
    [compilePattern('rp/new/:key'), (key) => this.newUser(key)],
    [compilePattern('rp/:key'), (key) => this.lostPass(key)],
    [compilePattern('rpSent'), () => this.login('resetSent')],
    [compilePattern('reset'), () => this.login('reset')],
    [compilePattern('*path'), () => (vl.router ? vl.router.home() : this.login())],
  ]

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

  login = (state?: 'reset' | 'resetSent') => this.#show('signIn', { state })
  lostPass = (key?: string) => this.#show('lostPassword', { key, newUser: false })
  newUser = (key?: string) => this.#show('lostPassword', { key, newUser: true })

  #show(name: 'signIn' | 'lostPassword', options: Record<string, unknown>) {
    const request = (this.#latest = {})
    screens[name]!().then(
      ({ default: Screen }) => {
        // Somebody may have signed in while the screen was loading.
        if (request === this.#latest && (vl.isInLoginPage || name !== 'signIn')) {
          setContent(
            createElement(Screen, {
              ...options,
              key: `${name} ${String(options.key)}`,
              resetKey: options.key,
            }),
          )
        }
      },
      () => showError(t('general.errors.error loading content')),
    )
  }
}

export const publicRouter = new PublicRouter()
