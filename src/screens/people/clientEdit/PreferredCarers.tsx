import { ActionIcon, Text, Tooltip } from '@mantine/core'
import { IconArrowUp } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { DropDownPicker } from '../../../ui/select'
import classes from '../rows/rows.module.css'
import { RemoveButton } from '../rows/RemoveButton'

interface PreferredCarersProps {
  /** The carers' ids, the most preferred first. */
  value: readonly number[]
  /** Carers who can't be chosen. */
  unwanted: readonly number[]
  onChange: (ids: number[]) => void
}

/** Carers in an order that can be changed. */
export const PreferredCarers = observer(function PreferredCarers({
  value,
  unwanted,
  onChange,
}: PreferredCarersProps) {
  const carers = vl.nurseCollection?.filter((carer) => carer.isEnabled()) ?? []
  return (
    <div className={classes.list}>
      {value.map((id, place) => {
        const name = vl.nurseCollection?.findDistinctName(id) ?? '-'
        const moveUp = t('people.client.move up', { name })
        return (
          <div key={id} className={classes.row}>
            <Text className={classes.rest}>
              {place + 1}. {name}
            </Text>
            {place > 0 && (
              <Tooltip label={moveUp}>
                <ActionIcon
                  aria-label={moveUp}
                  onClick={() => onChange(value.toSpliced(place, 1).toSpliced(place - 1, 0, id))}
                >
                  <IconArrowUp size={18} />
                </ActionIcon>
              </Tooltip>
            )}
            <RemoveButton name={name} onClick={() => onChange(value.filter((one) => one !== id))} />
          </div>
        )
      })}
      <DropDownPicker
        data-path="nurses.added"
        aria-label={t('people.client.add carer')}
        placeholder={t('people.client.add carer')}
        className={classes.add}
        collection={carers}
        optionFormatter={(carer) => vl.nurseCollection!.getDistinctName(carer)}
        toFilterIds={[...value, ...unwanted]}
        value={null}
        onChange={(id) => id !== null && onChange([...value, id])}
      />
    </div>
  )
})
