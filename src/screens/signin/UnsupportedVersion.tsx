import { Button, Text, Title } from '@mantine/core'
import { IconExclamationCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { isMobile } from '../../common/isMobile'
import { t } from '../../common/texts'
import { deviceInformation } from '../../platform/device'
import { openOutside } from '../../platform/links'
import { AlertArea } from '../../ui/AlertArea'
import classes from './MobileLogin.module.css'

/** The app's page in the store of each platform. */
const stores = [
  { isHere: isMobile.android, name: 'Google Play ', address: import.meta.env.VITE_STORE_ANDROID },
  { isHere: isMobile.iOS, name: 'iTunes ', address: import.meta.env.VITE_STORE_IOS },
  { isHere: isMobile.windows, name: 'Windows Phone ', address: import.meta.env.VITE_STORE_WINDOWS },
]

/** Shown when the back end no longer accepts this version of the app. There is no way back from here. */
export const UnsupportedVersion = observer(function UnsupportedVersion() {
  const [failure, setFailure] = useState('')
  const store = stores.find(({ isHere }) => isHere())

  function openMarketUpdate() {
    if (store?.address) openOutside(store.address)
    else setFailure(`Platform ${deviceInformation()?.platform ?? ''} is not supported`)
  }

  return (
    <div className={classes.screen}>
      <div className={classes.notice}>
        <IconExclamationCircle size={48} aria-hidden />
        <Title order={1}>{t('login.unsupported version title')}</Title>
        <Text>
          {t('login.unsupported version', { storeName: `${store?.name ?? ''}${t('login.app store')}` })}
        </Text>
        <AlertArea>{failure}</AlertArea>
      </div>
      <Button size="lg" onClick={openMarketUpdate}>
        {t('login.download')}
      </Button>
    </div>
  )
})
