import { Button, Group, Text } from '@mantine/core'
import { IconRefresh } from '@tabler/icons-react'
import { action, observable, runInAction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { now } from '../common/clock'
import { TIME_MINUTE, TIME_SECOND } from '../common/constants'
import { noteMissingCode } from '../common/errors'
import { request } from '../common/http'
import { language, t } from '../common/texts'
import { uiVersion } from '../common/version'
import { vl } from '../common/vl'
import { userAgent } from '../platform/device'
import { DialogFrame } from '../ui/dialog'
import { isLoadingAhead } from './loadAhead'

/** The version that the back end serves, if this page has another one. */
const state = observable({ newVersion: '' })

/** The version for which this tab has been reloaded. If a proxy keeps serving the old page, a reload doesn't help. */
const reloadedKey = 'reloadedForVersion'

/** The version that the user has postponed, until the page reloads or one of its screens is gone. */
let putOff = ''

/** Asks the back end for its version, because this page may be older. */
export async function lookForUpdate({ isScreenGone = false } = {}) {
  const query = new URLSearchParams({ platform: userAgent(), version: uiVersion, lang: language() })
  try {
    const { version } = (await request<{ version?: string }>(`versionInfo?${query}`)).data
    if (version) localStorage.setItem('backendVersion', version)
    if (isScreenGone) putOff = ''
    // A development back end has no version of its own.
    const isOther = version && version !== uiVersion && !version.includes('Error') && version !== putOff
    runInAction(() => (state.newVersion = isOther ? version : ''))
  } catch {
    // Without an answer, the page carries on as it is.
  }
}

/** When the page was last reloaded because of missing code. */
const codeMissedKey = 'reloadedForCode'

/**
 * A browser requests a script only once per page. If there was no network then, only a reload brings the screen. Don't
 * reload without network, nor more than once a minute unless the user has just pressed something: a broken screen would
 * reload the page again and again.
 */
async function reloadForCode() {
  const missedAt = now()
  // Older browsers can't tell: there, "Retry" has no effect for the rest of the minute.
  const isPressed = (navigator as Partial<Navigator>).userActivation?.isActive
  // After an update, the earlier version's code is gone.
  if (!vl.phoneApp) await lookForUpdate({ isScreenGone: true })
  // After ten seconds on a slow network the user has moved on, and a reload would interrupt them.
  const mayReload = () =>
    !state.newVersion &&
    !vl.dirty &&
    now() - missedAt < 10 * TIME_SECOND &&
    (isPressed || now() - Number(sessionStorage.getItem(codeMissedKey)) >= TIME_MINUTE)
  if (!mayReload()) return
  try {
    await request(location.href, { credentials: 'none', expect: 'text', timeout: 10 * TIME_SECOND })
  } catch {
    return
  }
  if (!mayReload()) return
  sessionStorage.setItem(codeMissedKey, String(now()))
  location.reload()
  // Nothing more happens on this page.
  await new Promise(() => undefined)
}

let deciding = Promise.resolve()

/** Resolves if the page stays although code is missing. If the page reloads, it never resolves. */
export const staysWithoutCode = () => deciding

/**
 * The build fires this event for all code that loads on demand, at each new attempt. Never reload the page for code
 * that is only being loaded ahead.
 */
export const followMissingCode = () =>
  window.addEventListener('vite:preloadError', ({ payload }) => {
    noteMissingCode(payload)
    if (!isLoadingAhead()) deciding = reloadForCode()
  })

function reload() {
  sessionStorage.setItem(reloadedKey, state.newVersion)
  location.reload()
}

const later = action(() => {
  putOff = state.newVersion
  state.newVersion = ''
})

/**
 * Asks the user to reload a page of an earlier version, once nothing is unsaved. If a reload has brought back the
 * earlier version, the user can postpone it.
 */
export const UpdatedDialog = observer(function UpdatedDialog() {
  if (!state.newVersion || vl.dirty) return null
  const mayWait = sessionStorage.getItem(reloadedKey) === state.newVersion
  return (
    <DialogFrame
      title={t('general.app updated title')}
      onClose={() => mayWait && later()}
      closeOnClickOutside={false}
    >
      <Text mb="lg">{t('general.app updated')}</Text>
      <Group>
        <Button data-autofocus leftSection={<IconRefresh size={18} />} onClick={reload}>
          {t('general.app reload')}
        </Button>
        {mayWait && (
          <Button variant="default" onClick={later}>
            {t('general.not now')}
          </Button>
        )}
      </Group>
    </DialogFrame>
  )
})
