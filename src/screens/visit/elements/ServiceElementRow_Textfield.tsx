import { Textarea } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import { setServiceValue } from '../serviceValues'
import { useServiceValue, type ElementRowProps } from './elementRow'
import classes from './elements.module.css'

/** Free text. */
export const ServiceElementRow_Textfield = observer(function ServiceElementRow_Textfield(
  props: ElementRowProps,
) {
  const { element, visit, isReadOnly } = props
  const text = String(useServiceValue(props)?.getValue() ?? '')
  const name = element.getLocalizedName()
  if (isReadOnly) {
    return (
      <div className={classes.block}>
        <div className={classes.label}>{name}</div>
        <div className={classes.text}>{text}</div>
      </div>
    )
  }
  return (
    <div className={classes.block}>
      <Textarea
        label={name || undefined}
        placeholder={t('placeholders.enter text')}
        autosize
        minRows={3}
        value={text}
        onChange={(event) => setServiceValue(visit, element.id!, event.currentTarget.value)}
      />
    </div>
  )
})
