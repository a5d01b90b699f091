import { Button, Loader, Stack, Text, Title } from '@mantine/core'
import { IconCircleCheckFilled, IconExclamationCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { hashHistory } from '../../common/navigation/HashHistory'
import { t, type TextKey } from '../../common/texts'
import classes from './EmergencyMsg.module.css'
import { EmergencyCall } from './EmergencyCall'

declare module '../../common/screenProps' {
  interface ScreenProps {
    emergencyMessage: NoProps
  }
}

const headings = {
  question: 'emergency message.header',
  sending: 'emergency message.sending',
  sent: 'emergency message.sent',
  failed: 'emergency message.error',
} as const satisfies Record<EmergencyCall['state'], TextKey>

/** Lets a carer in danger call the office for help. */
const EmergencyMsg = observer(function EmergencyMsg() {
  const [call] = useState(() => new EmergencyCall())
  useEffect(() => call.open(), [call])
  const { state } = call
  const back = (
    <Button variant="default" className={classes.button} onClick={() => hashHistory.back()}>
      {t(state === 'question' ? 'functions.cancel' : 'functions.close')}
    </Button>
  )
  return (
    <Stack className={classes.screen} role="status">
      {state === 'sent' && <IconCircleCheckFilled size={56} className={classes.sent} />}
      {state === 'failed' && <IconExclamationCircle size={56} className={classes.failed} />}
      <Title order={1}>{t(headings[state])}</Title>
      {state === 'sending' && <Loader size="lg" />}
      {(state === 'question' || state === 'failed') && (
        <>
          <Text size="lg">{t('emergency message.text')}</Text>
          <Button color="red" className={classes.send} onClick={() => void call.sendEmergencyMsg()}>
            {t('functions.send')}
          </Button>
        </>
      )}
      {state !== 'sending' && back}
    </Stack>
  )
})

export default EmergencyMsg
