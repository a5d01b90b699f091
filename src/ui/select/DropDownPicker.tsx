import { Combobox, type TextInputProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { sameId } from '../../common/sameId'
import { t, type TextKey } from '../../common/texts'
import { TextTarget } from './targets'
import { useChoices, type ChoicesProps } from './useChoices'

type Id = number | string

export interface DropDownPickerProps<Item extends { id: Id | null }>
  extends ChoicesProps, Omit<TextInputProps, 'value' | 'defaultValue' | 'onChange' | 'readOnly'> {
  /** The path of the edited value in its form. */
  'data-path'?: string
  /** The items to choose from, in this order: a shared list or any other. */
  collection: Iterable<Item>
  optionFormatter: (item: Item) => string
  /** Draws an item in the list, if its text isn't enough. */
  drawItem?: (item: Item) => ReactNode
  /** The ids of items that can't be chosen. An item that is already chosen stays. */
  toFilterIds?: readonly (Id | null)[]
  /** The heading above all items, or a function that returns each item's heading. */
  optionGroupLocalizationKey?: TextKey | ((item: Item) => TextKey)
  /** Whether there can be no choice. The user then clears it with a button, or by emptying the field. */
  clearable?: boolean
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
  drawItem,
  toFilterIds = [],
  optionGroupLocalizationKey: heading,
  clearable = false,
  value,
  onChange,
  findBy,
  explain,
  nothingFoundMessage,
  ...input
}: DropDownPickerProps<Item>) {
  const choices = [...collection].flatMap((item) => {
    const { id } = item
    if (id === null || (!sameId(id, value) && toFilterIds.some((left) => sameId(left, id)))) return []
    const key = typeof heading === 'function' ? heading(item) : heading
    return { item, value: id, label: optionFormatter(item), heading: key && t(key) }
  })
  const chosen = choices.find((choice) => sameId(choice.value, value))
  const { list, shown, field, clear, dropdown } = useChoices({
    path: input['data-path'],
    text: chosen?.label ?? '',
    choices,
    isChosen: (choice) => choice === chosen,
    onChoose: (choice) => onChange(choice.value),
    onEmpty: clearable ? () => onChange(null) : undefined,
    name: input['aria-label'] ?? String(input.label),
    drawChoice: drawItem && (({ item }) => drawItem(item)),
    findBy,
    explain,
    nothingFoundMessage,
  })
  const canClear = clearable && chosen && !input.disabled
  return (
    <Combobox store={list}>
      <Combobox.DropdownTarget refProp="fieldRef">
        <TextTarget
          placeholder={t('form.select one')}
          rightSection={canClear ? <Combobox.ClearButton onClear={clear} /> : <Combobox.Chevron />}
          rightSectionPointerEvents={canClear ? 'all' : 'none'}
          {...input}
          {...shown}
          {...field}
          onBlur={(event) => {
            field.onBlur()
            input.onBlur?.(event)
          }}
          onClick={({ currentTarget }) => {
            // Typing replaces the choice, as it does after the Tab key. Further clicks place the cursor.
            if (!list.dropdownOpened) currentTarget.select()
            list.openDropdown()
          }}
        />
      </Combobox.DropdownTarget>
      {dropdown}
    </Combobox>
  )
})
