import { Button } from '@mantine/core'
import { IconChevronLeft } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState, type KeyboardEvent } from 'react'
import { now } from '../../common/clock'
import { getNumberText } from '../../common/getNumberText'
import { t } from '../../common/texts'
import { Lightbox } from '../dialog'
import { Keypad, KeypadKey } from '../Keypad'
import { Numpad, type NumpadOptions } from './Numpad'
import classes from './NumericKeypad.module.css'
import { NumpadValue } from './NumpadValue'

/** Two taps within this time, in milliseconds, are one double tap. */
const doubleTapTime = 350

interface NumericKeypadProps extends NumpadOptions {
  /** Says what to type. It shows above the value. */
  label: string
  /** Takes the typed value. Returns false to refuse it; the keypad then stays open. */
  onDone: (numpad: Numpad) => boolean | void
  /** Removes the keypad: it is open as long as it is rendered. */
  onClose: () => void
}

/** A keypad in a box of its own, for numbers, times of day and durations. */
export const NumericKeypad = observer(function NumericKeypad({
  label,
  onDone,
  onClose,
  ...options
}: NumericKeypadProps) {
  const [numpad] = useState(() => new Numpad(options))
  const [openedAt] = useState(now)
  const showComma = !options.mode && options.showComma !== false

  function finish() {
    if (numpad.isComplete && onDone(numpad) !== false) onClose()
  }

  function pressKey(event: KeyboardEvent) {
    if (event.repeat || event.ctrlKey || event.metaKey || event.altKey) return
    if (/^\d$/.test(event.key)) numpad.type(event.key)
    else if (event.key === '.' || event.key === ',') numpad.typeComma()
    else if (event.key === 'Delete') numpad.clear()
    else if (event.key === 'Enter' && event.target === event.currentTarget) {
      // Otherwise the button that opened the keypad, which now gets the focus back, would open it again.
      event.preventDefault()
      finish()
    }
  }

  return (
    <Lightbox label={label} width={380} onClose={onClose} closeOnClickOutside={false}>
      <div
        className={classes.box}
        tabIndex={-1}
        data-autofocus
        onKeyDown={pressKey}
        // Keeps the focus here, so that Enter always means "Done" and never repeats the last key.
        onMouseDown={(event) => {
          event.preventDefault()
          event.currentTarget.focus()
        }}
        // The second tap of the double tap that opened the keypad types nothing: at first the keys need a click.
        onPointerDownCapture={(event) => now() - openedAt < doubleTapTime && event.stopPropagation()}
      >
        <div className={classes.label}>{label}</div>
        <NumpadValue numpad={numpad} />
        <Keypad onDigit={(digit) => numpad.type(digit)} onClear={() => numpad.clear()}>
          {showComma && <KeypadKey onPress={() => numpad.typeComma()}>{getNumberText('.')}</KeypadKey>}
        </Keypad>
        <div className={classes.buttons}>
          <Button variant="default" leftSection={<IconChevronLeft />} onClick={onClose}>
            {t('functions.cancel')}
          </Button>
          <Button disabled={!numpad.isComplete} onClick={finish}>
            {t('functions.done')}
          </Button>
        </div>
      </div>
    </Lightbox>
  )
})
