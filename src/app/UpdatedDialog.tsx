import { Button, Text } from '@mantine/core'
import { IconRefresh } from '@tabler/icons-react'
import { observable, runInAction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { request } from '../common/http'
import { language, t } from '../common/texts'
import { uiVersion } from '../common/version'
import { vl } from '../common/vl'
import { userAgent } from '../platform/device'
import { DialogFrame } from '../ui/dialog'

const state = observable({ isOutdated: false })

/** Asks which version the back end serves: this page may be of an earlier one. */
export async function lookForUpdate() {
  const query = new URLSearchParams({ platform: userAgent(), version: uiVersion, lang: language() })
  try {
    const { version } = (await request<{ version?: string }>(`versionInfo?${query}`)).data
    if (version) localStorage.setItem('backendVersion', version)
    // A development back end has no version of its own.
    const isOther = Boolean(version) && version !== uiVersion && !version!.includes('Error')
    runInAction(() => (state.isOutdated = isOther))
  } catch {
    // Without an answer the page goes on as it is.
  }
}

/** A page of an earlier version can only be loaded anew; first the user saves what is unsaved. */
export const UpdatedDialog = observer(function UpdatedDialog() {
  if (!state.isOutdated || vl.dirty) return null
  return (
    <DialogFrame title={t('general.app updated title')} onClose={() => undefined} closeOnClickOutside={false}>
      <Text mb="lg">{t('general.app updated')}</Text>
      <Button data-autofocus leftSection={<IconRefresh size={18} />} onClick={() => location.reload()}>
        {t('general.app reload')}
      </Button>
    </DialogFrame>
  )
})
