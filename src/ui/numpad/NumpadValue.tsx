import { observer } from 'mobx-react-lite'
import { getNumberText } from '../../common/getNumberText'
import { EModeTime, EMPTYSTRING, type Numpad } from './Numpad'
import classes from './NumericKeypad.module.css'

/** The value line of the keypad. */
export const NumpadValue = observer(function NumpadValue({ numpad }: { numpad: Numpad }) {
  const { mode } = numpad.options
  if (mode) return <TimeSlots numpad={numpad} />
  const value = numpad.getValue()
  const isEmpty = value === EMPTYSTRING()
  return (
    <output className={`${classes.value} ${isEmpty ? classes.placeholder : classes.number}`}>
      {isEmpty ? value : getNumberText(value)}
    </output>
  )
})

/** "09:30" or "01 h 30 min". Typed digits and the next place are black; what remains of the old value is grey. */
const TimeSlots = observer(function TimeSlots({ numpad }: { numpad: Numpad }) {
  const next = numpad.typed.length
  const digits = numpad.getValue()
  const slot = (place: number) => (
    <span className={place === next ? classes.next : undefined} data-waiting={place > next || undefined}>
      {digits[place] ?? '\u2007'}
    </span>
  )
  const sign = (text: string) => <span data-waiting={next < 2 || undefined}>{text}</span>
  const isTime = numpad.options.mode === EModeTime
  return (
    <output className={`${classes.value} ${classes.slots}`}>
      {slot(0)}
      {slot(1)}
      {sign(isTime ? ':' : ' h ')}
      {slot(2)}
      {slot(3)}
      {!isTime && sign(' min')}
    </output>
  )
})
