import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../common/texts'
import { isMeasured, ServiceElement } from '../../model/service/ServiceElement'
import { serviceElementUiTypes, type ServiceElementRecord } from '../../model/service/ServiceRecord'
import { Dialog } from '../../ui/dialog'
import { formOfPart } from '../../ui/form'
import { Fields, type Field } from '../../ui/form/editor'
import { DropDownPicker } from '../../ui/select'
import { ListRulesFields } from './ListRulesFields'

interface ElementDialogProps {
  /** Left out for a new element. */
  element?: ServiceElementRecord
  onDone: (element: ServiceElementRecord) => void
  onClose: () => void
}

/** Values that a kind doesn't use must be null, because a missing value would count as a limit. */
const empty = { minValue: null, maxValue: null, defaultValue: null }

/** Measurements have a number here, while other kinds keep text. */
const bound = (path: 'minValue' | 'maxValue', label: string) =>
  ({ kind: 'number', path, label, decimals: 4 }) as unknown as Field<ServiceElementRecord>

const typeName = (uiType: ServiceElementRecord['uiType']) =>
  t(new ServiceElement({ uiType }).getTypeLocalizationKey()!)

/** Edits one input of a service, with the fields for its kind. It is saved with the service. */
export const ElementDialog = observer(function ElementDialog({
  element,
  onDone,
  onClose,
}: ElementDialogProps) {
  const [form] = useState(() =>
    formOfPart(new ServiceElement(element ?? { ...empty, uiType: 'CHECKBOX' }), onDone),
  )
  const uiType = form.get('uiType')
  const fields: Field<ServiceElementRecord>[] = [
    {
      kind: 'own',
      path: 'uiType',
      label: t('services.edit.kind'),
      isWide: true,
      draw: () =>
        // The kind can't change any more, because recorded values depend on it.
        element?.id ? (
          typeName(uiType)
        ) : (
          <DropDownPicker
            aria-label={t('services.edit.kind')}
            collection={serviceElementUiTypes.map((id) => ({ id }))}
            optionFormatter={({ id }) => typeName(id)}
            value={uiType}
            onChange={(kind) => kind && form.draft.set({ ...empty, uiType: kind })}
          />
        ),
    },
    { kind: 'text', path: 'uiLabelEN', label: t('settings.name in English'), maxLength: 200 },
    { kind: 'text', path: 'uiLabelFI', label: t('settings.name in Finnish'), maxLength: 200 },
  ]
  if (isMeasured(uiType))
    fields.push(
      bound('minValue', t('services.edit.smallest')),
      bound('maxValue', t('services.edit.largest')),
      { kind: 'text', path: 'unit', label: t('services.edit.unit'), maxLength: 20 },
      { kind: 'number', path: 'decimalAmount', label: t('services.edit.decimals') },
    )
  if (uiType === 'LIST')
    fields.push({
      kind: 'own',
      path: 'minValue',
      also: ['defaultValue'],
      label: t('services.edit.options'),
      isWide: true,
      draw: () => (
        <ListRulesFields
          parameters={form.draft.attributes}
          onChange={({ minValue, defaultValue }) => {
            form.set('minValue', minValue)
            form.set('defaultValue', defaultValue)
          }}
        />
      ),
    })
  return (
    <Dialog
      title={t(element ? 'services.edit.edit element' : 'services.edit.add element')}
      form={form}
      action={t('functions.done')}
      onAction={form.save}
      onClose={onClose}
    >
      <Fields form={form} fields={fields} />
    </Dialog>
  )
})
