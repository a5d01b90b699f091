import { Button, UnstyledButton } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getNumberText } from '../../../common/getNumberText'
import { t } from '../../../common/texts'
import { AlertArea } from '../../../ui/AlertArea'
import { NumericKeypad, type Numpad } from '../../../ui/numpad'
import { setServiceValue } from '../serviceValues'
import { useServiceValue, type ElementRowProps } from './elementRow'
import classes from './elements.module.css'
import { hasDecimals, readNumber } from './readNumber'
import { ValueCells } from './ServiceElementRow'

/** A measurement, typed on the keypad. */
export const ServiceElementRow_Number = observer(function ServiceElementRow_Number(props: ElementRowProps) {
  const { element, visit, isReadOnly } = props
  const value = useServiceValue(props)
  const [isTyping, setIsTyping] = useState(false)
  /** What was typed, if something else was recorded: a number out of bounds becomes the bound. */
  const [typed, setTyped] = useState<string | null>(null)
  const unit = element.get('unit')
  const name = element.getLocalizedName() ?? ''

  function record(numpad: Numpad) {
    const text = numpad.getValue()
    const number = readNumber(text, element.attributes)
    setTyped(number === null || number === Number(text) ? null : text)
    setServiceValue(visit, element.id!, number)
  }

  return (
    <>
      <UnstyledButton className={classes.line} disabled={isReadOnly} onClick={() => setIsTyping(true)}>
        <ValueCells {...props} value={value} />
      </UnstyledButton>
      {typed !== null && (
        <AlertArea
          kind="warning"
          button={
            <Button variant="default" onClick={() => setTyped(null)}>
              {t('functions.close')}
            </Button>
          }
        >
          {t('services.elements.number became bound', {
            name,
            typed: getNumberText(typed),
            stored: [getNumberText(value?.getValue()), unit].filter(Boolean).join(' '),
          })}
        </AlertArea>
      )}
      {isTyping && (
        <NumericKeypad
          label={unit ? `${name} (${unit})` : name}
          value={value?.getValue()}
          showComma={hasDecimals(element.attributes)}
          allowEmpty
          onDone={record}
          onClose={() => setIsTyping(false)}
        />
      )}
    </>
  )
})
