import { observer } from 'mobx-react-lite'
import { useServiceValue, type ElementRowProps } from './elementRow'
import classes from './elements.module.css'
import { ValueCells } from './ValueCells'

/** An element of a kind that this version doesn't know: its value only shows. */
export const ServiceElementRow = observer(function ServiceElementRow(props: ElementRowProps) {
  const value = useServiceValue(props)
  return (
    <div className={classes.line}>
      <ValueCells {...props} value={value} />
    </div>
  )
})
