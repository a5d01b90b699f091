import { UnstyledButton } from '@mantine/core'
import { IconPencil } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Ingredient, IngredientCollection } from '../../model/medicine/Ingredient'
import classes from './medicine.module.css'

interface IngredientListViewProps {
  collection: IngredientCollection
  /** Makes each of them a button that opens it. */
  onEdit?: (ingredient: Ingredient) => void
}

/** What a medicine is made of: "Paracetamol (400 mg / 1 tbl)", the active ingredients first. */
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
              {ingredient.getListingFormat()} <IconPencil size={16} />
            </UnstyledButton>
          ) : (
            ingredient.getListingFormat()
          )}
        </li>
      ))}
    </ul>
  )
})
