import { Checkbox, SegmentedControl, TextInput } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { getElementName } from '../../model/service/ServiceElement'
import { DropDownPicker } from '../../ui/select'
import { TagsField } from '../../ui/TagsField'
import {
  readListRules,
  writeListRules,
  type ListParameters,
  type ListRules,
  type OptionSource,
} from './listRules'
import classes from './services.module.css'

interface ListRulesFieldsProps {
  parameters: ListParameters
  onChange: (parameters: ListParameters) => void
}

const sources: OptionSource[] = ['own', 'codes', 'client']

/** Sets where a list gets its options from, and which one is chosen at first. */
export const ListRulesFields = observer(function ListRulesFields({
  parameters,
  onChange,
}: ListRulesFieldsProps) {
  // Holds the text as typed. Written and read again, it would lose a space at the end at once.
  const [rules, setRules] = useState(() => readListRules(parameters))
  function change(part: Partial<ListRules>) {
    const next = { ...rules, ...part }
    setRules(next)
    onChange(writeListRules(next))
  }
  const lists = (vl.serviceCollection?.models ?? []).flatMap((service) =>
    (service.get('serviceElements') ?? [])
      .filter(({ uiType, removed }) => uiType === 'LIST' && !removed)
      .map((element) => ({
        id: element.id,
        name: `${service.getLocalizedName()} - ${getElementName(element)}`,
      })),
  )
  return (
    <div className={classes.rules}>
      <SegmentedControl<OptionSource>
        aria-label={t('services.edit.options')}
        value={rules.source}
        onChange={(source) => change({ source })}
        data={sources.map((value) => ({ value, label: t(`services.edit.source ${value}`) }))}
      />
      {rules.source === 'own' && (
        <TagsField
          label={t('services.edit.options')}
          value={rules.options}
          onChange={(options) => change({ options })}
        />
      )}
      {rules.source === 'codes' && (
        <TextInput
          label={t('services.edit.name of codes')}
          value={rules.codes}
          onChange={({ currentTarget }) => change({ codes: currentTarget.value })}
        />
      )}
      {rules.source === 'client' && (
        <>
          <TextInput
            label={t('services.edit.client key')}
            value={rules.clientKey}
            onChange={({ currentTarget }) => change({ clientKey: currentTarget.value })}
          />
          {(['functionElement', 'areaElement'] as const).map((name) => (
            <DropDownPicker
              key={name}
              label={t(`services.edit.${name}`)}
              collection={lists}
              optionFormatter={(list) => list.name}
              clearable
              value={rules[name]}
              onChange={(id) => change({ [name]: id })}
            />
          ))}
        </>
      )}
      <Checkbox
        label={t('services.edit.remembers')}
        checked={rules.remembers}
        onChange={({ currentTarget }) => change({ remembers: currentTarget.checked })}
      />
      <TextInput
        label={t('services.edit.starts with')}
        value={rules.startsWith}
        onChange={({ currentTarget }) => change({ startsWith: currentTarget.value })}
      />
      <details>
        <summary>{t('services.edit.by product')}</summary>
        <div className={classes.rules}>
          {vl.settings().activeVisitTypes.map((visitType) => (
            <TextInput
              key={visitType.id}
              label={visitType.getLocalizedName()}
              value={rules.byVisitType[visitType.id!] ?? ''}
              onChange={({ currentTarget }) =>
                change({ byVisitType: { ...rules.byVisitType, [visitType.id!]: currentTarget.value } })
              }
            />
          ))}
        </div>
      </details>
    </div>
  )
})
