import { UnstyledButton } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { NumericKeypad } from '../../../ui/numpad'
import { setServiceValue } from '../serviceValues'
import { useServiceValue, type ElementRowProps } from './elementRow'
import classes from './elements.module.css'
import { hasDecimals, readNumber } from './readNumber'
import { ValueCells } from './ValueCells'

/** A measurement, typed on the keypad. */
export const ServiceElementRow_Number = observer(function ServiceElementRow_Number(props: ElementRowProps) {
  const { element, visit, isReadOnly } = props
  const value = useServiceValue(props)
  const [isTyping, setIsTyping] = useState(false)
  const unit = element.get('unit')
  const name = element.getLocalizedName() ?? ''
  return (
    <>
      <UnstyledButton className={classes.line} disabled={isReadOnly} onClick={() => setIsTyping(true)}>
        <ValueCells {...props} value={value} />
      </UnstyledButton>
      {isTyping && (
        <NumericKeypad
          label={unit ? `${name} (${unit})` : name}
          value={value?.getValue()}
          showComma={hasDecimals(element.attributes)}
          allowEmpty
          onDone={(numpad) =>
            setServiceValue(visit, element.id!, readNumber(numpad.getValue(), element.attributes))
          }
          onClose={() => setIsTyping(false)}
        />
      )}
    </>
  )
})
