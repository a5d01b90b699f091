import { Text, TextInput } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { DropDownPicker } from '../../../ui/select'
import { RemoveButton } from '../rows/RemoveButton'
import classes from '../rows/rows.module.css'

type Entry<Key extends string> = { description: string | null } & Record<Key, { service: number | null }>

interface ServiceListProps<Key extends string> {
  /** The field in which an entry holds its service. */
  name: Key
  label: string
  /** The path of the list in its form. */
  path: string
  value: readonly Entry<Key>[]
  onChange: (entries: Entry<Key>[]) => void
}

/** Services that a client needs, each with its instructions. */
export const ServiceList = observer(function ServiceList<Key extends string>({
  name,
  label,
  path,
  value,
  onChange,
}: ServiceListProps<Key>) {
  const nameOf = (id: number | null) => vl.serviceCollection?.get(id)?.getLocalizedName() ?? '-'
  const change = (entry: Entry<Key>, description: string) =>
    onChange(value.map((one) => (one === entry ? { ...entry, description } : one)))
  return (
    <div className={classes.list}>
      {value.map((entry) => {
        const service = nameOf(entry[name].service)
        return (
          <div key={entry[name].service} className={classes.row}>
            <Text className={classes.name}>{service}</Text>
            <TextInput
              aria-label={`${t('people.client.instruction')}: ${service}`}
              placeholder={t('people.client.instruction')}
              className={classes.rest}
              value={entry.description ?? ''}
              onChange={(event) => change(entry, event.currentTarget.value)}
            />
            <RemoveButton name={service} onClick={() => onChange(value.filter((one) => one !== entry))} />
          </div>
        )
      })}
      <DropDownPicker
        data-path={`${path}.added`}
        aria-label={`${t('people.client.add service')}: ${label}`}
        placeholder={t('people.client.add service')}
        className={classes.add}
        collection={vl.serviceCollection ?? []}
        optionFormatter={(service) => service.getLocalizedName() ?? ''}
        toFilterIds={value.map((entry) => entry[name].service)}
        value={null}
        onChange={(service) =>
          service !== null && onChange([...value, { description: '', [name]: { service } } as Entry<Key>])
        }
      />
    </div>
  )
})
