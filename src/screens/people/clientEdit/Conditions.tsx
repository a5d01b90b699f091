import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getDateStringFromModel } from '../../../common/dates'
import { t } from '../../../common/texts'
import type { ConditionRecord } from '../../../model/client/ClientRecord'
import { ClientCondition } from '../../../model/client/ClientCondition'
import { Dialog } from '../../../ui/dialog'
import { formOfPart } from '../../../ui/form'
import { Fields, type Field } from '../../../ui/form/editor'
import { EditableList, putRow } from '../rows/EditableList'
import { ServiceList } from './ServiceList'

interface ConditionsProps {
  value: readonly ConditionRecord[]
  onChange: (conditions: ConditionRecord[]) => void
}

/** A client's health conditions, which are saved with the client. */
export const Conditions = observer(function Conditions({ value, onChange }: ConditionsProps) {
  return (
    <EditableList
      rows={value}
      nameOf={({ name }) => name ?? ''}
      textOf={({ noticed, closed }) =>
        [getDateStringFromModel(noticed), getDateStringFromModel(closed)].filter(Boolean).join(' – ')
      }
      empty={t('people.client.no conditions')}
      add={t('people.client.add condition')}
      editor={(edited, onClose) => (
        <ConditionDialog
          condition={edited}
          onClose={onClose}
          onDone={(record) => onChange(putRow(value, edited, record))}
        />
      )}
      onRemove={(condition) => onChange(value.filter((one) => one !== condition))}
    />
  )
})

interface ConditionDialogProps {
  condition?: ConditionRecord
  onDone: (condition: ConditionRecord) => void
  onClose: () => void
}

const ConditionDialog = observer(function ConditionDialog({
  condition,
  onDone,
  onClose,
}: ConditionDialogProps) {
  const [form] = useState(() => formOfPart(new ClientCondition(condition ?? { id: null }), onDone))
  const fields: Field<ConditionRecord>[] = [
    { kind: 'text', path: 'name', label: t('people.client.condition'), isWide: true },
    { kind: 'day', path: 'noticed', label: t('people.client.noticed') },
    { kind: 'day', path: 'closed', label: t('people.client.closed') },
    { kind: 'lines', path: 'description', label: t('people.client.description'), isWide: true },
    { kind: 'lines', path: 'targets', label: t('people.client.targets'), isWide: true },
    {
      kind: 'own',
      path: 'services',
      label: t('people.client.agreed services'),
      isWide: true,
      draw: () => (
        <ServiceList
          name="clientConditionService"
          label={t('people.client.agreed services')}
          path="services"
          value={form.get('services')}
          onChange={(services) => form.set('services', services)}
        />
      ),
    },
  ]
  return (
    <Dialog
      title={condition ? t('people.client.edit condition') : t('people.client.add condition')}
      form={form}
      action={t('functions.done')}
      onClose={onClose}
    >
      <Fields form={form} fields={fields} />
    </Dialog>
  )
})
