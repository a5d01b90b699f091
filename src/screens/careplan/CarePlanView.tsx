import { Anchor, Button, Textarea } from '@mantine/core'
import { IconFileImport, IconLock } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { EUserRoleManager } from '../../common/constants'
import { getDateString, getModelDateString, onCompanyClock } from '../../common/dates'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { Careplan } from '../../model/careplan/Careplan'
import { lacksPriority } from '../../model/careplan/CareplanRow'
import type { Client } from '../../model/client/Client'
import type { ServiceCollection } from '../../model/service/ServiceCollection'
import { AlertArea } from '../../ui/AlertArea'
import { DateField } from '../../ui/dates'
import { FormPage } from '../../ui/form'
import { Loadable } from '../../ui/Loadable'
import { RichText } from '../../ui/RichText'
import { clearAll, showError, showSuccess, showWarning } from '../../ui/toasts'
import { useAction } from '../../ui/useAction'
import { useLoaded } from '../../ui/useLoaded'
import { useShared } from '../../ui/useShared'
import { ActionPanel } from './ActionPanel'
import classes from './careplan.module.css'
import { PlanEditing, startFromTemplate, type Overtaken } from './PlanEditing'
import { PlanRows, showWhatHolds } from './PlanRows'
import type { RowsForm } from './rowPaths'
import { PrintButton } from './PrintButton'

/** A client's care plan. It starts from the template, is locked until a set day, and is then reviewed. */
export const CarePlanView = observer(function CarePlanView({ client }: { client: Client }) {
  const clientId = client.id!
  const plan = useLoaded(clientId, () => new Careplan({ client: clientId }).fetch())
  const services = useShared('serviceCollection')
  const failure = t('clients.careplan.fetch failed')
  return (
    <Loadable of={services} failure={failure}>
      {([catalogue]) => (
        <Loadable of={plan} failure={failure}>
          {(found) => {
            const shared = { client, services: catalogue, onReload: plan.reload }
            return found.isNew() ? <FirstPlan {...shared} /> : <PlanEditor plan={found} {...shared} />
          }}
        </Loadable>
      )}
    </Loadable>
  )
})

interface EditorProps {
  client: Client
  services: ServiceCollection
  onReload: () => void
}

const FirstPlan = observer(function FirstPlan(props: EditorProps) {
  const plan = useLoaded(props.client.id!, () => startFromTemplate(props.client.id!))
  return (
    <Loadable of={plan} failure={t('clients.careplan.fetch template failed')}>
      {(copy) =>
        copy ? (
          <PlanEditor plan={copy} {...props} />
        ) : (
          <div className={classes.notice}>
            <AlertArea kind="info">
              {vl.userRole === EUserRoleManager ? (
                t('clients.careplan.empty careplan manager')
              ) : (
                <TemplateMissing />
              )}
            </AlertArea>
          </div>
        )
      }
    </Loadable>
  )
})

const TemplateMissing = () => (
  <RichText
    text="clients.careplan.empty careplan"
    tags={{
      link: (words) => (
        <Anchor href="#settings/careplan" fw={650}>
          {words}
        </Anchor>
      ),
    }}
  />
)

const PlanEditor = observer(function PlanEditor({
  plan,
  client,
  services,
  onReload,
}: EditorProps & { plan: Careplan }) {
  const [editing] = useState(() => new PlanEditing(plan))
  const [panel, setPanel] = useState<'lock' | 'review' | null>(null)
  const [isOvertaken, setOvertaken] = useState(false)
  /** The day chosen for the next review. It outlives a "Cancel". */
  const [chosenDay, setChosenDay] = useState<string | null>()
  const { form } = editing
  const rowsForm = form as unknown as RowsForm
  const isLocked = plan.get('locked')
  const withoutPriority = form.get('rows').filter(lacksPriority)
  const notices = [
    plan.isNew() && t('clients.careplan.not saved careplan'),
    !isLocked &&
      withoutPriority.length > 0 &&
      t('clients.careplan.priorities missing', { count: withoutPriority.length }),
  ].filter((notice) => notice !== false)

  /** Returns whether the attempt succeeded. If not, tells the user why. */
  function tell(answer: boolean | Overtaken, success?: string) {
    if (answer === true) {
      if (success) showSuccess(success)
      return true
    }
    if (answer === false) showWhatHolds(rowsForm)
    else if (answer === 'made meanwhile') setOvertaken(true)
    else showWarning(t(`clients.careplan.${answer}`))
    return false
  }

  async function save() {
    clearAll()
    return tell(await editing.save(), t('general.save successful'))
  }

  const rows = <PlanRows form={rowsForm} client={client} services={services} isReadOnly={isLocked} />
  return (
    <fieldset className={classes.editor} disabled={form.isSaving}>
      {isLocked && panel !== 'review' && (
        <div className={classes.locked}>
          <IconLock size={20} />
          <span>
            {t('clients.careplan.locked', {
              date: plan.getNeedsReviewDate()
                ? getDateString(onCompanyClock(plan.getNeedsReviewDate()!))
                : '-',
            })}
          </span>
          <PrintButton planId={plan.id} isChanged={form.hasChanges} />
          <Button onClick={() => setPanel('review')}>{t('clients.careplan.review now')}</Button>
        </div>
      )}
      {isLocked && panel === 'review' && (
        <ReviewPanel
          editing={editing}
          onDone={(answer) => {
            setPanel(null)
            tell(answer)
          }}
          onCancel={() => setPanel(null)}
        />
      )}
      {!isLocked && panel !== 'lock' && (
        <div className={classes.tools}>
          <ImportButton editing={editing} />
          <PrintButton planId={plan.id} isChanged={form.hasChanges} />
          <Button variant="default" leftSection={<IconLock size={18} />} onClick={() => setPanel('lock')}>
            {t('clients.careplan.lock')}
          </Button>
        </div>
      )}
      {!isLocked && panel === 'lock' && (
        <LockPanel
          editing={editing}
          chosenDay={chosenDay}
          onChoose={setChosenDay}
          onLock={async (day) => {
            clearAll()
            if (!tell(await editing.lock(day))) return
            setPanel(null)
            setChosenDay(undefined)
          }}
          onCancel={() => setPanel(null)}
        />
      )}
      {isOvertaken && (
        <div className={classes.notice}>
          <AlertArea
            button={
              <Button variant="default" onClick={onReload}>
                {t('clients.careplan.show theirs')}
              </Button>
            }
          >
            {t('clients.careplan.made meanwhile')}
          </AlertArea>
        </div>
      )}
      {notices.length > 0 && (
        <div className={classes.notice}>
          <AlertArea kind="info">{notices}</AlertArea>
        </div>
      )}
      {isLocked || panel === 'lock' ? (
        rows
      ) : (
        <FormPage form={rowsForm} onSave={save}>
          {rows}
        </FormPage>
      )}
    </fieldset>
  )
})

interface PanelProps {
  editing: PlanEditing
  onCancel: () => void
}

interface LockPanelProps extends PanelProps {
  /** Undefined as long as the user hasn't chosen one. */
  chosenDay: string | null | undefined
  onChoose: (day: string | null) => void
  onLock: (day: string | null) => Promise<void>
}

const LockPanel = observer(function LockPanel({
  editing: { plan, form },
  chosenDay,
  onChoose,
  onLock,
  onCancel,
}: LockPanelProps) {
  const due = plan.getNeedsReviewDate()
  const day = chosenDay === undefined ? getModelDateString(due && onCompanyClock(due)) : chosenDay
  return (
    <ActionPanel action={t('functions.lock')} onAction={() => onLock(day)} onCancel={onCancel} form={form}>
      <DateField
        label={t('clients.careplan.review due')}
        autoFocus
        value={day}
        onChange={(chosen) => {
          onChoose(chosen)
          form.markDirty()
        }}
      />
    </ActionPanel>
  )
})

const ReviewPanel = observer(function ReviewPanel({
  editing,
  onDone,
  onCancel,
}: PanelProps & { onDone: (answer: true | Overtaken) => void }) {
  const [notes, setNotes] = useState('')
  return (
    <ActionPanel
      action={t('clients.careplan.review and unlock short')}
      onAction={async () => onDone(await editing.review(notes))}
      onCancel={onCancel}
      form={editing.form}
    >
      <Textarea
        label={t('clients.careplan.review and unlock')}
        placeholder={t('clients.careplan.review notes')}
        autoFocus
        autosize
        minRows={5}
        value={notes}
        onChange={({ currentTarget }) => {
          setNotes(currentTarget.value)
          editing.form.markDirty()
        }}
      />
    </ActionPanel>
  )
})

const ImportButton = observer(function ImportButton({ editing }: { editing: PlanEditing }) {
  const { run, isRunning, failure } = useAction(async () => {
    const count = await editing.importTemplate()
    if (count === null) showError(<TemplateMissing />)
    else showSuccess(t('clients.careplan.template imported', { count }))
  })
  return (
    <>
      <Button
        variant="default"
        leftSection={<IconFileImport size={18} />}
        loading={isRunning}
        onClick={() => void run()}
      >
        {t('clients.careplan.import template')}
      </Button>
      <div className={classes.grow}>
        <AlertArea>{failure}</AlertArea>
      </div>
    </>
  )
})
