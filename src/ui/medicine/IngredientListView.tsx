import { UnstyledButton } from '@mantine/core'
import { IconPencil } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Ingredient, IngredientCollection } from '../../model/medicine/Ingredient'
import classes from './medicine.module.css'

interface IngredientListViewProps {
  collection: IngredientCollection
  /** Makes each ingredient a button that opens it. */
  onEdit?: (ingredient: Ingredient) => void
}

/** Keeps a number and its unit on the same line: "400 mg", "1 tbl". */
const textOf = (ingredient: Ingredient) =>
  ingredient.getListingFormat().replace(/(\d) (?=[^\s/]+( \/|\)$))/g, '$1\u00a0')

/** The ingredients of a medicine: "Paracetamol (400 mg / 1 tbl)", the active ones first. */
export const IngredientListView = observer(function IngredientListView({
  collection,
  onEdit,
}: IngredientListViewProps) {
  if (!collection.length) return vl.phoneApp ? null : t('settings.medication.ingredients.no items')
  return (
    <ul className={classes.ingredients}>
      {collection.map((ingredient, index) => (
        <li key={ingredient.id ?? `new ${index}`} data-inactive={!ingredient.getStatus() || undefined}>
          {onEdit ? (
            <UnstyledButton className={classes.editable} onClick={() => onEdit(ingredient)}>
              {textOf(ingredient)} <IconPencil size={16} />
            </UnstyledButton>
          ) : (
            textOf(ingredient)
          )}
        </li>
      ))}
    </ul>
  )
})
