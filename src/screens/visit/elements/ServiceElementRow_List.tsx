import { NativeSelect } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { t } from '../../../common/texts'
import { useLoaded } from '../../../ui/useLoaded'
import { useServiceValue, type ElementRowProps } from './elementRow'
import classes from './elements.module.css'
import { ListField } from './ListField'
import { getClientOptions, getCodeOptions, getOwnOptions, loadCodeSet, type ListOption } from './listOptions'
import { Tick } from './Tick'

export const ServiceElementRow_List = observer(function ServiceElementRow_List(props: ElementRowProps) {
  const { element, visit, isReadOnly } = props
  useServiceValue(props)
  const [field] = useState(() => new ListField(element, visit))
  const options = useOptions(field, props)
  useEffect(() => {
    if (!isReadOnly) field.fill(options)
  })
  const { value } = field
  const name = element.getLocalizedName()
  return (
    <div className={classes.line}>
      {isReadOnly || !(options.length || value) ? (
        <>
          <span className={classes.label}>{name}</span>
          <span className={classes.chosen}>{value || '-'}</span>
        </>
      ) : (
        <NativeSelect
          className={classes.list}
          size="lg"
          label={name || undefined}
          aria-label={name || t('form.select one')}
          value={value}
          onChange={(event) => field.pick(event.currentTarget.value, options)}
        >
          {!(field.isFilled && value) && <option value="">{t('form.select one')}</option>}
          {withRecorded(options, value).map(({ key, text }, index) => (
            <option key={index} value={key ?? text} disabled={key === undefined}>
              {text}
            </option>
          ))}
        </NativeSelect>
      )}
      <span className={classes.tickCell}>{value && <Tick />}</span>
    </div>
  )
})

function useOptions(field: ListField, { element, visit, client }: ElementRowProps): ListOption[] {
  const { flags } = field
  const codeSet = flags.has('inResources') ? String(element.get('minValue') ?? '') : ''
  const codes = useLoaded(codeSet, () => loadCodeSet(codeSet)).data
  if (flags.valueOf('inClientCustomData') !== undefined) return getClientOptions(flags, client, visit)
  return codeSet ? getCodeOptions(codes ?? []) : getOwnOptions(element.attributes)
}

/** Keeps the recorded value in sight, even if it is no longer offered. */
const withRecorded = (options: ListOption[], value: string) =>
  !value || options.some(({ key }) => String(key) === value)
    ? options
    : [...options, { key: value, text: value }]
