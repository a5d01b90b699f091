import { Anchor, Button, Stack, Tabs } from '@mantine/core'
import { IconCheck } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getDateString } from '../../../common/dates'
import { isPropertyEnabled } from '../../../common/properties'
import { EPropertyAllowDeletingVisitsFromPast } from '../../../common/propertyNames'
import { EUserRoleCarer, EUserRoleContact } from '../../../common/constants'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { newVisitRefusals } from '../../../model/visit/newVisitRefusals'
import type { Visit } from '../../../model/visit/Visit'
import { getVisitKey } from '../../../model/visit/VisitsByCarer'
import { AlertArea } from '../../../ui/AlertArea'
import { Dialog } from '../../../ui/dialog'
import { ChangeDot } from '../../../ui/form'
import { Loadable } from '../../../ui/Loadable'
import { showModal } from '../../../ui/regions'
import { TabRow } from '../../../ui/TabRow'
import { useAction } from '../../../ui/useAction'
import { useFreshLists } from '../../../ui/useFreshLists'
import { useLoaded } from '../../../ui/useLoaded'
import { useShared } from '../../../ui/useShared'
import { sendUsageRecord, VisitLog } from '../log/VisitLog'
import { VisitLocationMap } from '../map/VisitLocationMap'
import { readAfresh } from '../saving'
import { VisitCancelModal } from './VisitCancelModal'
import { getEditorButtons } from './editorButtons'
import { VisitSlotEditViewGeneral } from './VisitSlotEditViewGeneral'
import { VisitSlotEditViewRepetition } from './VisitSlotEditViewRepetition'
import { VisitEditing } from './VisitEditing'
import classes from './VisitSlotEditView.module.css'
import { Cancellation, ChangedValues } from './VisitNotices'

export interface VisitEditorOptions {
  /** Called with the visit as it is stored, or with null when it was deleted. */
  onSaved?: (visit: Visit | null) => void
  /**
   * True for past days, for visits that have begun, and for carers and contacts. It is asked about the visit as it is now.
   */
  isReadOnly?: (visit: Visit) => boolean
  /** Makes another visit like this one. Without it no duplicate is offered. */
  onDuplicate?: (visit: Visit) => Promise<unknown>
  /** The visit was opened outside its carer's row, so it can't be released from there. */
  cantBeReleased?: boolean
}

/** Opens a new visit, or the current state of a stored one. The given record doesn't change: `onSaved` gets what was stored. */
export function openVisitEditor(visit: Visit, options: VisitEditorOptions = {}) {
  const close = showModal(
    <VisitSlotEditView visit={visit} {...options} onClose={() => close()} />,
    'visitSlotEditView',
  )
}

interface VisitSlotEditViewProps extends VisitEditorOptions {
  visit: Visit
  onClose: () => void
}

const VisitSlotEditView = observer(function VisitSlotEditView(props: VisitSlotEditViewProps) {
  const { visit, onSaved, onClose } = props
  const lists = useShared('nurseCollection', 'clientCollection', 'serviceCollection')
  // Carers can only look at the visit, so it isn't read again: it opens even if the network has gone.
  const mayEdit = vl.userRole !== EUserRoleCarer
  const stored = useLoaded(getVisitKey(visit), async () => (mayEdit ? readAfresh(visit) : visit))
  if (lists.data && stored.data) return <LoadedEditor {...props} visit={stored.data} />
  const isGone = stored.data === null
  const close = () => {
    onClose()
    if (isGone) onSaved?.(null)
  }
  return (
    <Dialog title={t('visits.visit')} size={880} cancel="functions.close" onClose={close}>
      {isGone ? (
        <AlertArea kind="warning">{t('form.schedule.no longer planned')}</AlertArea>
      ) : (
        <Loadable of={lists.data ? stored : lists}>{() => null}</Loadable>
      )}
    </Dialog>
  )
})

type Tab = 'general' | 'series' | 'location' | 'log'

const people = ['clientCollection', 'nurseCollection'] as const
const nobody = [] as const

const LoadedEditor = observer(function LoadedEditor({
  visit,
  onSaved,
  onDuplicate,
  isReadOnly: getReadOnly,
  cantBeReleased = false,
  onClose,
}: VisitSlotEditViewProps) {
  const [editing] = useState(() => new VisitEditing(visit))
  // A user who doesn't find a colleague's new client would add the client again.
  useFreshLists(editing.isNewVisit ? people : nobody)
  const [tab, setTab] = useState<Tab>('general')
  const [isCancelling, setCancelling] = useState(false)
  const [refusals, setRefusals] = useState<string[]>([])
  const { form, client } = editing
  const [isReadOnly] = useState(() => getReadOnly?.(visit) ?? false)
  // The buttons depend on the visit as it was opened, so that none of them changes under the pointer.
  const [buttons] = useState(() =>
    getEditorButtons(visit, {
      role: vl.userRole,
      isReadOnly,
      mayDeletePast: !!isPropertyEnabled(EPropertyAllowDeletingVisitsFromPast),
    }),
  )

  function finish(stored: Visit | null) {
    form.markClean()
    onClose()
    onSaved?.(stored)
  }

  async function save() {
    setRefusals([])
    try {
      if (await editing.save()) onSaved?.(form.record)
      else {
        const held = [...form.conflicts.keys(), ...Object.keys(form.problems)]
        setTab(held.some((path) => isOfSeries(path)) ? 'series' : 'general')
        return false
      }
    } catch (error) {
      if (!editing.isNewVisit) throw error
      setRefusals(newVisitRefusals(error, vl.nurseCollection?.findDistinctName(form.get('nurse_id'))))
      return false
    }
  }

  const release = useAction(async () => {
    const stored = await editing.release()
    if (stored) finish(stored)
  })
  const remove = useAction(async () => {
    if (await editing.delete()) finish(null)
  })
  const duplicate = useAction(async () => {
    if (!(await editing.mayDropChanges())) return
    await onDuplicate!(visit)
    finish(visit)
  })
  const uncancel = useAction(async () => {
    const stored = await editing.uncancel()
    if (stored) finish(stored)
  })

  const changes = form.changes
  const isBusy = [release, remove, duplicate, uncancel].some(({ isRunning }) => isRunning)
  const canSave = form.get('client_id') != null && (editing.isNewVisit || form.canSave)
  const isInSeries = visit.getRecurrence()?.id != null
  const mark = (ofSeries: boolean) =>
    !editing.isNewVisit && changes.some((path) => isOfSeries(path) === ofSeries) && <ChangeDot />

  return (
    <Dialog
      title={
        <>
          {t('visits.visit')} - {getDateString(editing.times.slotStartTime)}
          {client && (
            <>
              ,{' '}
              <Anchor
                inherit
                underline="always"
                href={`#people/clients/${client.id}`}
                onClick={() => !form.hasChanges && onClose()}
              >
                {client.getFullName()}
              </Anchor>
            </>
          )}
        </>
      }
      size={880}
      form={form as never}
      action={buttons.save ? t('functions.save') : undefined}
      isActionDisabled={!canSave}
      onAction={save}
      isBusy={isBusy}
      failure={[
        ...refusals,
        ...release.failure,
        ...remove.failure,
        ...duplicate.failure,
        ...uncancel.failure,
      ]}
      cancel={isInSeries || !buttons.save ? 'functions.close' : 'functions.cancel'}
      closeOnClickOutside={false}
      otherButtons={
        <>
          {buttons.cancelVisit && (
            <Button variant="subtle" color="red" disabled={isBusy} onClick={() => setCancelling(true)}>
              {t('visits.cancellation.cancel')}
            </Button>
          )}
          {buttons.delete && (
            <Button
              variant="subtle"
              color="red"
              loading={remove.isRunning}
              disabled={isBusy}
              onClick={() => void remove.run()}
            >
              {t('functions.delete')}
            </Button>
          )}
          {buttons.duplicate && onDuplicate && (
            <Button
              variant="subtle"
              loading={duplicate.isRunning}
              disabled={isBusy}
              onClick={() => void duplicate.run()}
            >
              {t('form.schedule.duplicate')}
            </Button>
          )}
        </>
      }
      onClose={onClose}
    >
      <Tabs
        className={classes.tabs}
        value={tab}
        onChange={(next) => {
          setTab(next as Tab)
          if (next === 'log') sendUsageRecord()
        }}
      >
        <TabRow value={tab} className={classes.tabRow}>
          <Tabs.Tab value="general" rightSection={mark(false)}>
            {t('clients.tabs.general info')}
          </Tabs.Tab>
          <Tabs.Tab
            value="series"
            rightSection={
              <>
                {form.get('recurrenceInfo.recurrence.frequency') && <IconCheck size={16} />}
                {mark(true)}
              </>
            }
          >
            {t('form.schedule.series')}
          </Tabs.Tab>
          {client && <Tabs.Tab value="location">{t('visits.location')}</Tabs.Tab>}
          <Tabs.Tab value="log">{t('visits.history log.label')}</Tabs.Tab>
        </TabRow>
        <Stack gap="md">
          {vl.userRole !== EUserRoleCarer && <ChangedValues visit={visit} />}
          {isReadOnly && !visit.isAllocated() && (
            <AlertArea kind="info">{t('visits.visit slot is read only')}</AlertArea>
          )}
          {visit.isCancelled() && vl.userRole !== EUserRoleContact && (
            <Cancellation visit={visit}>
              {buttons.uncancel && (
                <Button
                  variant="default"
                  w="fit-content"
                  loading={uncancel.isRunning}
                  onClick={() => void uncancel.run()}
                >
                  {t('visits.cancellation.uncancel')}
                </Button>
              )}
            </Cancellation>
          )}
          <fieldset
            className={classes.fields}
            data-new={editing.isNewVisit || undefined}
            disabled={!buttons.save}
          >
            <Tabs.Panel value="general">
              <VisitSlotEditViewGeneral
                editing={editing}
                onRelease={buttons.release && !cantBeReleased ? () => void release.run() : undefined}
              />
            </Tabs.Panel>
            <Tabs.Panel value="series">
              <Stack gap="md">
                <VisitSlotEditViewRepetition editing={editing} />
              </Stack>
            </Tabs.Panel>
          </fieldset>
        </Stack>
        {tab === 'location' && <VisitLocationMap visit={form.draft} />}
        {tab === 'log' && <VisitLog visitId={visit.id} />}
      </Tabs>
      {isCancelling && (
        <VisitCancelModal
          onCancelVisit={async (reason, notes) => {
            const stored = await editing.cancelVisit(reason, notes)
            if (!stored) return false
            finish(stored)
          }}
          onClose={() => setCancelling(false)}
        />
      )}
    </Dialog>
  )
})

const isOfSeries = (path: string) => path.startsWith('recurrenceInfo.recurrence.')
