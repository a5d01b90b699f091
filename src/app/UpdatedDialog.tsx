import { Button, Group, Text } from '@mantine/core'
import { IconRefresh } from '@tabler/icons-react'
import { action, observable, runInAction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { request } from '../common/http'
import { language, t } from '../common/texts'
import { uiVersion } from '../common/version'
import { vl } from '../common/vl'
import { userAgent } from '../platform/device'
import { DialogFrame } from '../ui/dialog'

/** The version that the back end serves, if this page has another one. */
const state = observable({ newVersion: '' })

/** The version for which this tab has been reloaded. If a proxy keeps serving the old page, a reload doesn't help. */
const reloadedKey = 'reloadedForVersion'

/** The version that the user has postponed until the page reloads. */
let putOff = ''

/** Asks the back end for its version, because this page may be older. */
export async function lookForUpdate() {
  const query = new URLSearchParams({ platform: userAgent(), version: uiVersion, lang: language() })
  try {
    const { version } = (await request<{ version?: string }>(`versionInfo?${query}`)).data
    if (version) localStorage.setItem('backendVersion', version)
    // A development back end has no version of its own.
    const isOther = version && version !== uiVersion && !version.includes('Error') && version !== putOff
    runInAction(() => (state.newVersion = isOther ? version : ''))
  } catch {
    // Without an answer, the page carries on as it is.
  }
}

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
