import { observer } from 'mobx-react-lite'
import { getNumberText } from '../../../common/getNumberText'
import { isMeasured, type ServiceElement } from '../../../model/service/ServiceElement'
import type { ServiceValue } from '../../../model/service/ServiceValue'
import classes from './elements.module.css'
import { Tick } from './Tick'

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
