import { observer } from 'mobx-react-lite'
import { getNumberText } from '../../../common/getNumberText'
import { isMeasured, type ServiceElement } from '../../../model/service/ServiceElement'
import type { ServiceValue } from '../../../model/service/ServiceValue'
import { useServiceValue, type ElementRowProps } from './elementRow'
import classes from './elements.module.css'
import { Tick } from './Tick'

/** An element of a kind that this version doesn't know. Its value can only be read. */
export const ServiceElementRow = observer(function ServiceElementRow(props: ElementRowProps) {
  const value = useServiceValue(props)
  return (
    <div className={classes.line}>
      <ValueCells {...props} value={value} />
    </div>
  )
})

interface ValueCellsProps {
  element: ServiceElement
  value: ServiceValue | undefined
  isReadOnly: boolean
}

/** A value on one line: label, value, unit, and a tick when there is one. */
export const ValueCells = observer(function ValueCells({ element, value, isReadOnly }: ValueCellsProps) {
  const stored = value?.getText() ?? ''
  const text = isMeasured(element.get('uiType')) ? getNumberText(stored) : stored
  return (
    <>
      <span className={classes.label}>{element.getLocalizedName()}</span>
      <span className={classes.value} data-editable={!isReadOnly || undefined}>
        {text || (isReadOnly && '-')}
      </span>
      <span className={classes.unit}>{element.get('unit')}</span>
      <span className={classes.tickCell}>{text && <Tick />}</span>
    </>
  )
})
