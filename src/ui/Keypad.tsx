import { Loader, UnstyledButton } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useRef, useState, type ReactNode } from 'react'
import classes from './Keypad.module.css'

interface KeypadKeyProps {
  children: ReactNode
  /** Called as soon as the finger touches the key. */
  onPress: () => void
  /** "main" is the filled key that ends the entry. It acts when the finger lifts, so the user can still slide off it. */
  kind?: 'clear' | 'main'
  isLoading?: boolean
  isDisabled?: boolean
  'aria-label'?: string
}

/** One key of a keypad. Use it for the keys beside the digits. */
export const KeypadKey = observer(function KeypadKey({
  children,
  onPress,
  kind,
  isLoading,
  isDisabled = isLoading,
  ...rest
}: KeypadKeyProps) {
  const [isPressed, setIsPressed] = useState(false)
  const release = () => setIsPressed(false)
  const isImmediate = kind !== 'main'
  const hasActed = useRef(false)
  return (
    <UnstyledButton
      className={`${classes.key} ${kind ? classes[kind] : ''}`}
      disabled={isDisabled}
      data-pressed={(isPressed && !isDisabled) || undefined}
      onPointerDown={(event) => {
        if (event.button !== 0) return
        setIsPressed(true)
        hasActed.current = isImmediate
        if (isImmediate) onPress()
      }}
      onPointerUp={release}
      onPointerCancel={release}
      onPointerLeave={release}
      // The keyboard and screen readers send only a click, whose `detail` is 0.
      onClick={(event) => (event.detail === 0 || !hasActed.current) && onPress()}
      {...rest}
    >
      {isLoading ? <Loader color="currentColor" size="sm" /> : children}
    </UnstyledButton>
  )
})

interface KeypadProps {
  onDigit: (digit: string) => void
  onClear: () => void
  isDisabled?: boolean
  /** The key at the bottom right: a `KeypadKey`. */
  children: ReactNode
}

/** The big keys for typing a PIN, a number or a time: the digits, C and one more. */
export const Keypad = observer(function Keypad({ onDigit, onClear, isDisabled, children }: KeypadProps) {
  const digit = (value: string) => (
    <KeypadKey key={value} onPress={() => onDigit(value)} isDisabled={isDisabled}>
      {value}
    </KeypadKey>
  )
  return (
    <div className={classes.keypad}>
      {'123456789'.split('').map(digit)}
      <KeypadKey kind="clear" onPress={onClear} isDisabled={isDisabled}>
        C
      </KeypadKey>
      {digit('0')}
      {children}
    </div>
  )
})
