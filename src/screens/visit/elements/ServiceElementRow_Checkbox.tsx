import { UnstyledButton } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { setServiceValue } from '../serviceValues'
import { useServiceValue, type ElementRowProps } from './elementRow'
import classes from './elements.module.css'
import { TickBox } from './Tick'

export const ServiceElementRow_Checkbox = observer(function ServiceElementRow_Checkbox(
  props: ElementRowProps,
) {
  const { element, visit, isReadOnly } = props
  const isTicked = useServiceValue(props)?.getBoolValue() ?? false
  return (
    <UnstyledButton
      className={classes.line}
      role="checkbox"
      aria-checked={isTicked}
      disabled={isReadOnly}
      onClick={() => setServiceValue(visit, element.id!, isTicked ? 0 : 1)}
    >
      <span className={classes.label}>{element.getLocalizedName()}</span>
      <TickBox isTicked={isTicked} isReadOnly={isReadOnly} />
    </UnstyledButton>
  )
})
