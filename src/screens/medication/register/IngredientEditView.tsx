import { Button, Checkbox, Input, TextInput } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../../common/texts'
import type { Ingredient } from '../../../model/medicine/Ingredient'
import type { IngredientRecord } from '../../../model/medicine/MedicineRecord'
import { Dialog } from '../../../ui/dialog'
import { formOfPart } from '../../../ui/form'
import classes from './MedicationRegister.module.css'

interface IngredientEditViewProps {
  ingredient: Ingredient
  onSave: (record: IngredientRecord) => void
  /** Only for an ingredient that is already on the list. */
  onDelete?: () => void
  onClose: () => void
}

/** Edits an ingredient, which is stored with its medicine. */
export const IngredientEditView = observer(function IngredientEditView({
  ingredient,
  onSave,
  onDelete,
  onClose,
}: IngredientEditViewProps) {
  const [form] = useState(() => formOfPart(ingredient.clone(), onSave))
  /** An amount stays text, as it was typed. An unknown one shows nothing. */
  const amount = (path: 'strength.numerator.value' | 'strength.denominator.value') => {
    const field = form.field(path)
    return {
      ...field,
      value: String(field.value || ''),
      onChange: (event: React.ChangeEvent<HTMLInputElement>) => field.onChange(event.currentTarget.value),
    }
  }
  return (
    <Dialog
      title={t('settings.medication.ingredients.edit')}
      form={form}
      action={t('functions.add')}
      isActionDisabled={!form.get('text.div')}
      onClose={onClose}
      otherButtons={
        onDelete && (
          <Button
            variant="subtle"
            color="red"
            onClick={() => {
              onDelete()
              onClose()
            }}
          >
            {t('functions.delete')}
          </Button>
        )
      }
    >
      <TextInput
        label={`${t('settings.medication.ingredients.name')} *`}
        autoComplete="off"
        placeholder={t('settings.medication.placeholders.add ingredient')}
        {...form.text('text.div')}
      />
      <Checkbox my="md" label={t('settings.medication.ingredients.active')} {...form.tick('isActive')} />
      <Input.Wrapper label={t('settings.medication.ingredients.strength by unit')} labelElement="div">
        <div className={classes.strength}>
          <TextInput
            inputMode="decimal"
            aria-label={t('settings.medication.strength')}
            placeholder={t('settings.medication.placeholders.ingredient strength value')}
            {...amount('strength.numerator.value')}
          />
          <TextInput
            aria-label={t('settings.medication.ingredients.strength unit')}
            placeholder={t('settings.medication.placeholders.ingredient strength unit')}
            {...form.text('strength.numerator.unit')}
          />
          /
          <TextInput
            inputMode="decimal"
            aria-label={t('settings.medication.ingredients.count')}
            {...amount('strength.denominator.value')}
          />
          <TextInput
            aria-label={t('settings.medication.ingredients.count unit')}
            {...form.text('strength.denominator.unit')}
          />
        </div>
      </Input.Wrapper>
    </Dialog>
  )
})
