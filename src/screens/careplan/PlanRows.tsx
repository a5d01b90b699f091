import { observer } from 'mobx-react-lite'
import { compareCodes } from '../../common/compareTexts'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import type { CareplanRowRecord } from '../../model/careplan/CareplanRecord'
import type { ServiceCollection } from '../../model/service/ServiceCollection'
import { ColleagueNote } from '../../ui/form'
import { Empty } from '../../ui/Loadable'
import { showError } from '../../ui/toasts'
import classes from './careplan.module.css'
import { PlanRow } from './PlanRow'
import { getConflictPath, type RowsForm } from './rowPaths'

interface PlanRowsProps {
  form: RowsForm
  services: ServiceCollection
  /** The client whose plan this is. The template has none, and lets users name the categories. */
  client?: Client
  isReadOnly?: boolean
}

export const PlanRows = observer(function PlanRows({ form, client, ...row }: PlanRowsProps) {
  const rows = form.get('rows') as CareplanRowRecord[]
  const saved = form.record.get('rows') as CareplanRowRecord[]
  // A row of the template keeps its place while its name is typed.
  const orderOf = ({ id, category }: CareplanRowRecord) =>
    client ? (category ?? '') : (saved.find((one) => one.id === id && id !== null)?.category ?? '\uffff')
  const shown = rows
    .map((one, place) => ({ one, place, order: orderOf(one) }))
    .filter(({ one }) => !one.isDeleted)
    .sort((a, b) => compareCodes(a.order, b.order))

  return (
    <div>
      {rows.map(({ id, category }) => {
        const path = getConflictPath(id, 'isDeleted')
        return (
          form.conflicts.has(path) && (
            <div key={id} className={classes.conflict} data-conflict>
              <ColleagueNote form={form} path={path} show={() => category ?? ''} />
            </div>
          )
        )
      })}
      {!shown.length && (
        <Empty>{t(client ? 'clients.careplan.no rows' : 'clients.careplan.empty template')}</Empty>
      )}
      {shown.map(({ one, place }) => (
        <PlanRow key={one.id ?? `new ${place}`} form={form} place={place} client={client} {...row} />
      ))}
    </div>
  )
})

/** Says why the rows can't be saved yet, and scrolls to the first problem. */
export function showWhatHolds(form: RowsForm) {
  const paths = Object.keys(form.problems)
  const isFor = (field: string) => paths.some((path) => path.endsWith(`.${field}`))
  if (isFor('category')) showError([...new Set(Object.values(form.problems))][0])
  else if (isFor('status')) showError(t('clients.careplan.fill all priorities'))
  requestAnimationFrame(() => {
    const first = document.querySelector<HTMLElement>(
      '[data-conflict], [data-duplicate], [aria-invalid="true"]',
    )
    first?.scrollIntoView({ block: 'center' })
    if (first?.matches('input')) first.focus()
  })
}
