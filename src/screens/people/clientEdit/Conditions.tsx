import { ActionIcon, Anchor, Button, Text, Tooltip } from '@mantine/core'
import { IconPencil, IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getDateFromModelDateString, getDateString } from '../../../common/dates'
import { t } from '../../../common/texts'
import type { ConditionRecord } from '../../../model/client/ClientRecord'
import { ClientCondition } from '../../../model/client/ClientCondition'
import { Dialog } from '../../../ui/dialog'
import { Form } from '../../../ui/form'
import { Fields, type Field } from '../../../ui/form/editor'
import classes from '../rows/rows.module.css'
import { RemoveButton } from '../rows/RemoveButton'
import { ServiceList } from './ServiceList'

interface ConditionsProps {
  value: readonly ConditionRecord[]
  onChange: (conditions: ConditionRecord[]) => void
}

const dayText = (day: string | null) => (day ? getDateString(getDateFromModelDateString(day)!) : '')

/** A client's health conditions. They are saved with the client. */
export const Conditions = observer(function Conditions({ value, onChange }: ConditionsProps) {
  const [edited, setEdited] = useState<ConditionRecord | 'new' | null>(null)
  return (
    <div className={classes.list}>
      {!value.length && <Text c="dimmed">{t('people.client.no conditions')}</Text>}
      {value.map((condition, place) => (
        <div key={condition.id ?? `new ${place}`} className={classes.row}>
          <Anchor
            component="button"
            type="button"
            className={classes.name}
            onClick={() => setEdited(condition)}
          >
            {condition.name}
          </Anchor>
          <Text className={classes.rest}>
            {[dayText(condition.noticed), dayText(condition.closed)].filter(Boolean).join(' – ')}
          </Text>
          <Tooltip label={t('functions.edit')}>
            <ActionIcon
              aria-label={`${t('functions.edit')}: ${condition.name}`}
              onClick={() => setEdited(condition)}
            >
              <IconPencil size={18} />
            </ActionIcon>
          </Tooltip>
          <RemoveButton
            name={condition.name ?? ''}
            onClick={() => onChange(value.filter((one) => one !== condition))}
          />
        </div>
      ))}
      <Button
        variant="default"
        className={classes.add}
        leftSection={<IconPlus size={18} />}
        onClick={() => setEdited('new')}
      >
        {t('people.client.add condition')}
      </Button>
      {edited && (
        <ConditionDialog
          condition={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(null)}
          onDone={(record) =>
            onChange(
              edited === 'new' ? [...value, record] : value.map((one) => (one === edited ? record : one)),
            )
          }
        />
      )}
    </div>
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
  const [form] = useState(() => {
    const record = new ClientCondition(condition ?? { id: null })
    return new Form(record, {
      read: async () => record.toJSON(),
      send: async (copy) => onDone(copy.toJSON()),
    })
  })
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
