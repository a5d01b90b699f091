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

/** The version that the back end serves, where this page is of another one. */
const state = observable({ newVersion: '' })

/** For which version this tab was loaded anew: a proxy in front may keep the old page, and then no reload helps. */
const reloadedKey = 'reloadedForVersion'

/** The version that the user has put off, until the page is loaded anew or a screen of it is gone. */
let putOff = ''

/** Asks which version the back end serves: this page may be of an earlier one. */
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
    // Without an answer the page goes on as it is.
  }
}

/** When the page was loaded anew for code that hadn't come. */
const codeMissedKey = 'reloadedForCode'

/**
 * A browser asks for a script once in the life of a page. If the network was away then, only a reload brings the screen:
 * not without network, nor again and again for a screen that is broken.
 */
async function reloadForCode() {
  // The code of an earlier version goes with an update.
  if (!vl.phoneApp) await lookForUpdate({ isScreenGone: true })
  const mayReload = () =>
    !state.newVersion && !vl.dirty && now() - Number(sessionStorage.getItem(codeMissedKey)) >= TIME_MINUTE
  if (!mayReload()) return
  try {
    // Who has long gone on to something else stays there.
    await request(location.href, { credentials: 'none', expect: 'text', timeout: 10 * TIME_SECOND })
  } catch {
    return
  }
  // On a slow network the user has gone on meanwhile.
  if (!mayReload()) return
  sessionStorage.setItem(codeMissedKey, String(now()))
  location.reload()
}

/** The build tells of all code that loads later, each time when somebody tries again. For what isn't needed yet no page goes. */
export const followMissingCode = () =>
  window.addEventListener('vite:preloadError', ({ payload }) => {
    noteMissingCode(payload)
    if (!isLoadingAhead()) void reloadForCode()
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
 * A page of an earlier version can only be loaded anew; first the user saves what is unsaved. Where that has brought the earlier
 * one again, it can be put off.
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
