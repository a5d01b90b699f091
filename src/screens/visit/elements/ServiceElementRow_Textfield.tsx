import { Textarea } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import { Dictation } from '../../../ui/dictation'
import { setServiceValue } from '../serviceValues'
import { useServiceValue, type ElementRowProps } from './elementRow'
import classes from './elements.module.css'

export const ServiceElementRow_Textfield = observer(function ServiceElementRow_Textfield(
  props: ElementRowProps,
) {
  const { element, visit, isReadOnly } = props
  const text = useServiceValue(props)?.getText() ?? ''
  const name = element.getLocalizedName()
  const write = (next: string) => setServiceValue(visit, element.id!, next)
  if (isReadOnly) {
    return (
      <div className={classes.block}>
        <div className="fieldLabel">{name}</div>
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
        onChange={(event) => write(event.currentTarget.value)}
      />
      <Dictation text={text} onText={write} />
    </div>
  )
})
