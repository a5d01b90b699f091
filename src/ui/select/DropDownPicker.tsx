import { Select, type SelectProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { sameId } from '../../common/sameId'
import { t, type TextKey } from '../../common/texts'

type Id = number | string

export interface DropDownPickerProps<Item extends { id: Id | null }> extends Omit<
  SelectProps<Id>,
  'data' | 'searchable' | 'value' | 'onChange'
> {
  /** The items to choose from, in this order: a shared list or any other. */
  collection: Iterable<Item>
  optionFormatter: (item: Item) => string
  /** The ids of items that can't be chosen. An item that is already chosen stays. */
  toFilterIds?: readonly (Id | null)[]
  /** The heading above all items, or a function that returns each item's heading. */
  optionGroupLocalizationKey?: TextKey | ((item: Item) => TextKey)
  value: Id | null
  /** Called with the item's id as it is in the collection, or with null when the user clears the choice. */
  onChange: (id: Item['id']) => void
}

/**
 * Chooses one item of a list, which the user can search by typing. In a form:
 * `<DropDownPicker label=.. collection={carers} optionFormatter=.. {...form.field('nurse_id')} />`.
 */
export const DropDownPicker = observer(function DropDownPicker<Item extends { id: Id | null }>({
  collection,
  optionFormatter,
  toFilterIds = [],
  optionGroupLocalizationKey,
  value,
  onChange,
  ...select
}: DropDownPickerProps<Item>) {
  const items = [...collection].filter(
    ({ id }) => id !== null && (sameId(id, value) || !toFilterIds.some((left) => sameId(left, id))),
  )
  const options = items.map((item) => ({ value: item.id!, label: optionFormatter(item) }))
  const heading = optionGroupLocalizationKey
  const headings = heading
    ? items.map((item) => (typeof heading === 'function' ? heading(item) : heading))
    : []
  const chosen = options.find((option) => sameId(option.value, value))
  const [typed, setTyped] = useState(chosen?.label ?? '')
  /** Deleting the name clears the choice. The list itself would restore the name. */
  const takeEmptied = () => {
    if (select.clearable && chosen?.label && !typed) onChange(null)
  }
  return (
    <Select<Id>
      placeholder={t('form.select one')}
      nothingFoundMessage={t('selectpicker.no results found for').replace('{0}', () => `"${typed}"`)}
      maxDropdownHeight={320}
      {...select}
      searchable
      data={
        headings.length
          ? [...new Set(headings)].map((key) => ({
              group: t(key),
              items: options.filter((_, index) => headings[index] === key),
            }))
          : options
      }
      value={chosen?.value ?? null}
      searchValue={typed}
      onSearchChange={setTyped}
      onChange={(id) => {
        // A picker that adds to a list never has a value of its own, so clear it for the next name.
        if (value === null) setTyped('')
        onChange(id)
      }}
      onBlurCapture={takeEmptied}
      onKeyDown={(event) => event.key === 'Enter' && takeEmptied()}
    />
  )
})
