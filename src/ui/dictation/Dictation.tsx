import { Button } from '@mantine/core'
import { IconMicrophone } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { t, type TextKey } from '../../common/texts'
import { AlertArea } from '../AlertArea'
import classes from './Dictation.module.css'
import { addPhrase, speechRecognition } from './speechRecognition'

interface DictationProps {
  /** What the text field holds now. */
  text: string
  /** Called with the whole text, the dictated part at its end. */
  onText: (text: string) => void
}

/** The microphone button below a text field on the phone. It shows only if the phone can recognise speech. */
export const Dictation = observer(function Dictation(props: DictationProps) {
  const [state, setState] = useState<'idle' | 'listening' | 'ending' | 'failed'>('idle')
  const [failure, setFailure] = useState<TextKey>('speech.no results available')
  const field = useRef(props)
  /** Identifies the current dictation. The result of a cancelled one is dropped. */
  const listening = useRef<object>(null)
  useEffect(() => {
    field.current = props
  })
  useEffect(() => stopListening, [])
  const { facility } = speechRecognition
  if (!facility) return null

  function stopListening() {
    // Otherwise another field may be listening.
    if (listening.current) void speechRecognition.finishRecognition()
    listening.current = null
  }

  async function start() {
    if (listening.current) return
    const own = (listening.current = {})
    const isCancelled = () => listening.current !== own
    setState('idle')
    try {
      await speechRecognition.whenFree()
      if (await speechRecognition.hasPermission()) {
        if (isCancelled()) return
        if (!facility!.hasOwnScreen) setState('listening')
        const [phrase] = await speechRecognition.startRecognition()
        if (isCancelled()) return
        // The text may have changed during the dictation.
        const { text, onText } = field.current
        onText(addPhrase(text, phrase ?? ''))
      }
      setState('idle')
    } catch (error) {
      if (isCancelled()) return
      // Safari calls it "service-not-allowed" if dictation is off on the device.
      const isRefused = (error as Error).message.endsWith('not-allowed')
      setFailure(isRefused ? 'speech.no permission' : 'speech.no results available')
      setState('failed')
    }
    listening.current = null
  }

  function finish() {
    setState('ending')
    void speechRecognition.finishRecognition()
  }

  function cancel() {
    stopListening()
    setState('idle')
  }

  if (state === 'idle') {
    return (
      <Button
        className={classes.microphone}
        variant="subtle"
        leftSection={<IconMicrophone />}
        onClick={() => void start()}
      >
        {t('speech.dictate')}
      </Button>
    )
  }
  return (
    <div className={classes.panel}>
      {state === 'failed' ? (
        <AlertArea>{t(failure)}</AlertArea>
      ) : (
        <div className={classes.recording} role="status">
          <IconMicrophone /> {t('speech.recording')}
        </div>
      )}
      <div className={classes.buttons}>
        <Button variant="default" onClick={cancel}>
          {t('functions.cancel')}
        </Button>
        {state === 'failed' ? (
          <Button variant="default" onClick={() => void start()}>
            {t('functions.retry')}
          </Button>
        ) : (
          <Button variant="default" loading={state === 'ending'} onClick={finish}>
            {t('functions.done')}
          </Button>
        )}
      </div>
    </div>
  )
})
