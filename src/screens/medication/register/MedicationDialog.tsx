import { Button, Text } from '@mantine/core'
import { IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../../common/texts'
import { changeListOf } from '../../../model/listOf'
import { Ingredient, IngredientCollection } from '../../../model/medicine/Ingredient'
import type { Medication } from '../../../model/medicine/Medication'
import { medicationStatuses, type MedicationRecord } from '../../../model/medicine/MedicineRecord'
import { Dialog } from '../../../ui/dialog'
import { Form } from '../../../ui/form'
import { Fields, type Field } from '../../../ui/form/editor'
import { IngredientListView } from '../../../ui/medicine'
import { showSuccess } from '../../../ui/toasts'
import { useShared } from '../../../ui/useShared'
import { IngredientEditView } from './IngredientEditView'

const statuses = { ACTIVE: 'active', INACTIVE: 'inactive', ENTERED_IN_ERROR: 'entered in error' } as const

export const getStatusName = (status: MedicationRecord['status']) =>
  t(`settings.medication.${statuses[status]}`)

interface MedicationDialogProps {
  entry: Medication
  onSaved: () => void
  onClose: () => void
}

/** Edits an entry in the register. Medicines made from an earlier version stay as they are. */
export const MedicationDialog = observer(function MedicationDialog({
  entry,
  onSaved,
  onClose,
}: MedicationDialogProps) {
  const [form] = useState(() => new Form(entry))
  const forms = useShared('medicationFormCollection')
  const isNew = entry.isNew()
  const fields: Field<MedicationRecord>[] = [
    { kind: 'text', path: 'text.div', label: t('settings.medication.name') },
    { kind: 'text', path: 'strength', label: t('settings.medication.strength') },
    {
      kind: 'choice',
      path: 'form',
      label: t('settings.medication.form'),
      isOptional: true,
      options: forms.data?.[0].map((one) => ({ id: one.id!, name: one.getLocalizedName() })) ?? [],
    },
    {
      kind: 'choice',
      path: 'status',
      label: t('settings.medication.status'),
      options: medicationStatuses.map((status) => ({ id: status, name: getStatusName(status) })),
    },
    {
      kind: 'own',
      path: 'ingredient',
      label: t('settings.medication.ingredients.label'),
      isWide: true,
      draw: () => <Ingredients form={form} />,
    },
  ]

  async function save() {
    if (!(await form.save())) return false
    onSaved()
    showSuccess(t('general.save successful'))
    return true
  }

  return (
    <Dialog
      title={isNew ? t('settings.medication.add medicine') : t('settings.medication.edit medicine')}
      size="lg"
      form={form}
      action={isNew ? t('functions.save') : t('settings.medication.save medicine')}
      onAction={save}
      onClose={onClose}
    >
      <Fields form={form} fields={fields} />
      {!isNew && <Text mt="md">{t('settings.medication.new version info')}</Text>}
    </Dialog>
  )
})

const Ingredients = observer(function Ingredients({ form }: { form: Form<Medication> }) {
  const [edited, setEdited] = useState<Ingredient | null>(null)
  const entries = form.get('ingredient')
  const place = edited ? form.draft.getIngredients().models.indexOf(edited) : -1
  const change = (apply: (list: IngredientCollection) => void) =>
    form.set('ingredient', changeListOf(IngredientCollection, entries, apply))
  return (
    <>
      <Text component="div">
        <IngredientListView collection={form.draft.getIngredients()} onEdit={setEdited} />
      </Text>
      <Button
        variant="default"
        mt="sm"
        leftSection={<IconPlus size={18} />}
        onClick={() => setEdited(new Ingredient())}
      >
        {t('settings.medication.ingredients.add')}
      </Button>
      {edited && (
        <IngredientEditView
          ingredient={edited}
          onSave={(record) => change((list) => (place < 0 ? list.add(record) : list.at(place)!.set(record)))}
          onDelete={place < 0 ? undefined : () => change((list) => list.remove(list.at(place)!))}
          onClose={() => setEdited(null)}
        />
      )}
    </>
  )
})
