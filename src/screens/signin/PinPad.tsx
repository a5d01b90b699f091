import { observer } from 'mobx-react-lite'
import type { CSSProperties } from 'react'
import { t, type TextKey } from '../../common/texts'
import { Keypad, KeypadKey } from '../../ui/Keypad'
import classes from './PinPad.module.css'
import type { PinEntry } from './PinEntry'

interface PinPadProps {
  entry: PinEntry
  /** Says what to type, until the first digit. */
  prompt: TextKey
  isLoading: boolean
  onClear: () => void
  onOk: () => void
}

/** The masked PIN over its keypad. */
export const PinPad = observer(function PinPad({ entry, prompt, isLoading, onClear, onOk }: PinPadProps) {
  const { shown } = entry
  return (
    <div className={classes.pinPad} data-pin-pad>
      <div className={classes.display}>
        {shown ? (
          <div className={classes.pin} style={{ '--digits': shown.length } as CSSProperties}>
            {shown.split('').map((digit, place) => (
              <span key={place} className={digit === '*' ? classes.star : undefined}>
                {digit}
              </span>
            ))}
          </div>
        ) : (
          <div className={classes.prompt}>{t(prompt)}</div>
        )}
      </div>
      <Keypad onDigit={(digit) => entry.type(digit)} onClear={onClear} isDisabled={isLoading}>
        <KeypadKey kind="main" onPress={onOk} isLoading={isLoading}>
          OK
        </KeypadKey>
      </Keypad>
    </div>
  )
})
