import { ActionIcon, Textarea } from '@mantine/core'
import { IconTrash } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import {
  getRiskPath,
  type AssessedRiskRecord,
  type RiskAssessment,
  type RiskTypeRecord,
} from '../../../model/client/RiskAssessment'
import type { Form } from '../../../ui/form'
import { DropDownPicker } from '../../../ui/select'
import classes from './risks.module.css'

interface RiskListItemProps {
  form: Form<RiskAssessment>
  risk: AssessedRiskRecord
  types: RiskTypeRecord[]
  onChange: (values: Partial<AssessedRiskRecord>) => void
  onDelete: () => void
}

/** One risk of an assessment. If its type has been deleted from the settings, it can only be removed. */
export const RiskListItem = observer(function RiskListItem({
  form,
  risk,
  types,
  onChange,
  onDelete,
}: RiskListItemProps) {
  const path = getRiskPath(risk)
  const { riskType } = risk
  const isDeleted = Boolean(riskType?.deletedAt) && riskType!._id === risk.riskTypeId
  const nameOf = ({ _id, name }: RiskTypeRecord) =>
    isDeleted && _id === risk.riskTypeId ? t('clients.risk assessment.deleted', { name }) : name
  /** Marks what a colleague has changed in a field of this row. The types know no path to such a field. */
  const marksOf = (name: 'riskTypeId' | 'toOther' | 'comment') => {
    const {
      value,
      onChange: set,
      ...marks
    } = form.field(`${path}.${name}` as never, {
      show: (theirs) => types.find(({ _id }) => _id === theirs)?.name ?? String(theirs ?? ''),
    })
    return marks
  }
  const text = (name: 'toOther' | 'comment') => ({
    ...marksOf(name),
    disabled: isDeleted,
    autosize: true,
    minRows: 3,
    value: risk[name] ?? '',
    wrapperProps: { 'data-text': risk[name] ?? '' },
    onChange: (event: React.ChangeEvent<HTMLTextAreaElement>) =>
      onChange({ [name]: event.currentTarget.value }),
  })
  const offered = [...(isDeleted ? [riskType!] : types)].map((type) => ({ ...type, id: type._id }))
  return (
    <section className={classes.risk}>
      <DropDownPicker
        className={classes.type}
        label={t('clients.risk assessment.risk')}
        collection={offered}
        optionFormatter={nameOf}
        {...marksOf('riskTypeId')}
        disabled={isDeleted}
        value={risk.riskTypeId}
        onChange={(riskTypeId) => onChange({ riskTypeId })}
      />
      <ActionIcon
        className={`${classes.delete} doNotPrint`}
        aria-label={`${t('functions.delete')}: ${offered.find(({ id }) => id === risk.riskTypeId)?.name ?? ''}`}
        onClick={onDelete}
      >
        <IconTrash size={20} />
      </ActionIcon>
      <Textarea label={t('clients.risk assessment.risk to others')} {...text('toOther')} />
      <Textarea label={t('clients.risk assessment.comments')} {...text('comment')} />
      {form.wrapper(path as never).description}
    </section>
  )
})
