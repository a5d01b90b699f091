import { ActionIcon, Select, Textarea, TextInput, Tooltip } from '@mantine/core'
import { IconExclamationCircle, IconTrash } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { t } from '../../common/texts'
import type { CareplanRowRecord } from '../../model/careplan/CareplanRecord'
import { getPriority } from '../../model/careplan/CareplanRow'
import type { Client } from '../../model/client/Client'
import type { ServiceCollection } from '../../model/service/ServiceCollection'
import { ask } from '../../ui/dialog'
import { ColleagueNote } from '../../ui/form'
import classes from './careplan.module.css'
import { getPriorityName, priorities, PriorityDot } from './priorities'
import { getConflictPath, getPath, isAdded, type RowsForm } from './rowPaths'
import { RowServices } from './RowServices'

interface PlanRowProps {
  form: RowsForm
  /** The row's index in the record. */
  place: number
  services: ServiceCollection
  client?: Client
  isReadOnly?: boolean
}

const textFields = ['need', 'goal', 'interventions'] as const

/** One category: its priority, what the client needs, and what is done about it. */
export const PlanRow = observer(function PlanRow({
  form,
  place,
  services,
  client,
  isReadOnly = false,
}: PlanRowProps) {
  const rows = form.get('rows') as CareplanRowRecord[]
  const row = rows[place]!
  const isNew = isAdded(form, place)
  const textProps = (field: (typeof textFields)[number]) => {
    const props = form.text(getPath(place, field))
    return isNew ? { ...props, labelProps: undefined } : props
  }
  const duplicate = client && form.problems[getPath(place, 'category')]

  /** Shows what a colleague has done with the field, or with the whole row. */
  const noteAt = (field?: keyof CareplanRowRecord, show?: (value: unknown) => string): ReactNode => {
    const path = getConflictPath(row.id, field)
    return (
      row.id !== null && form.conflicts.has(path) && <ColleagueNote form={form} path={path} show={show} />
    )
  }

  async function remove() {
    const isSure = await ask({
      title: t('clients.careplan.delete row'),
      text: t('clients.careplan.are you sure', { name: row.category }),
      action: t('clients.careplan.delete row'),
      isDangerous: true,
    })
    if (!isSure) return
    // A stored row is flagged for the back end; a new one is simply removed.
    const flagged = { ...row, isDeleted: true }
    form.set('rows', row.id === null ? rows.toSpliced(place, 1) : rows.with(place, flagged))
  }

  const hasConflict = [...form.conflicts.keys()].some((path) =>
    `${path}.`.startsWith(`${getConflictPath(row.id)}.`),
  )
  return (
    <section className={classes.row} data-conflict={hasConflict || undefined}>
      <div className={classes.head}>
        {client || isReadOnly ? (
          <h3
            className={classes.category}
            data-duplicate={duplicate ? true : undefined}
            data-changed={isNew ? t('form.changed') : undefined}
          >
            {duplicate && <IconExclamationCircle size={18} aria-label={duplicate} />}
            {row.category}
          </h3>
        ) : (
          <TextInput
            {...form.text(getPath(place, 'category'))}
            className={classes.category}
            label={t('clients.careplan.titles.category')}
            autoComplete="off"
          />
        )}
        {client && <PrioritySelect form={form} place={place} isReadOnly={isReadOnly} />}
        {!isReadOnly && (
          <Tooltip label={t('clients.careplan.delete row')}>
            <ActionIcon
              aria-label={`${t('clients.careplan.delete row')}: ${row.category ?? ''}`}
              onClick={() => void remove()}
            >
              <IconTrash />
            </ActionIcon>
          </Tooltip>
        )}
      </div>
      {noteAt()}
      {noteAt('status', (status) => getPriorityName(getPriority(status as number | null)))}
      <div className={classes.columns}>
        {textFields.map((field) =>
          isReadOnly ? (
            <div key={field}>
              {/* Marks changes that aren't part of the plan yet, because a colleague locked it first. */}
              <div className={classes.label} {...textProps(field).labelProps}>
                {t(`clients.careplan.titles.${field}`)}
              </div>
              <div className={classes.text}>{row[field] || '-'}</div>
            </div>
          ) : (
            <div key={field}>
              <Textarea
                {...textProps(field)}
                label={t(`clients.careplan.titles.${field}`)}
                placeholder={t('placeholders.enter text')}
                autosize
                minRows={4}
              />
              {noteAt(field)}
            </div>
          ),
        )}
        <div>
          <RowServices
            form={form}
            place={place}
            services={services}
            client={client}
            isReadOnly={isReadOnly}
          />
          {noteAt('services', (ids) =>
            services
              .filter(({ id }) => (ids as number[]).includes(id!))
              .map((service) => service.getLocalizedName())
              .join(', '),
          )}
        </div>
      </div>
    </section>
  )
})

const PrioritySelect = observer(function PrioritySelect({
  form,
  place,
  isReadOnly,
}: Required<Pick<PlanRowProps, 'form' | 'place' | 'isReadOnly'>>) {
  const { value, onChange, ...field } = form.field(getPath(place, 'status'))
  const priority = getPriority(value as number | null)
  if (isReadOnly)
    return (
      <span className={classes.priority}>
        {priority !== null && <PriorityDot priority={priority} />} {getPriorityName(priority)}
      </span>
    )
  return (
    <Select<number>
      {...field}
      className={classes.priority}
      aria-label={t('clients.careplan.status.label')}
      placeholder={t('clients.careplan.status.label')}
      data={priorities.map((one) => ({ value: one, label: getPriorityName(one) }))}
      value={priority}
      // Also called when the shown priority is chosen again: an old record may hold another number for it.
      onOptionSubmit={(chosen) => onChange(Number(chosen))}
      leftSection={priority !== null && <PriorityDot priority={priority} />}
      renderOption={({ option }) => (
        <>
          <PriorityDot priority={Number(option.value) as (typeof priorities)[number]} />
          <span className={classes.priorityName}>{option.label}</span>
        </>
      )}
    />
  )
})
