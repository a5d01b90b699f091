import { Group, Input, Stack, Textarea } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useId } from 'react'
import {
  getDateFromModelDateString,
  getDateString,
  getModelDateString,
  getShortTimeString,
  getShortTimeStringFromTimestamp,
} from '../../../common/dates'
import { EUserRoleCarer, TIME_MINUTE } from '../../../common/constants'
import { reqres } from '../../../common/events'
import { isPropertyEnabled } from '../../../common/properties'
import {
  EPropertyVisitEditShowAlternativeLocation,
  EPropertyVisitEditShowRequiredCompliance,
} from '../../../common/propertyNames'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { longestDescription } from '../../../model/visit/constants'
import { DateField } from '../../../ui/dates'
import { ColleagueNote } from '../../../ui/form/ColleagueNote'
import { DropDownPicker } from '../../../ui/select'
import { LimitedTextarea } from '../../../ui/TextCounter'
import { TimeField } from '../../../ui/time/TimeField'
import { CarerPanel, timeWidth } from './CarerPanel'
import { VisitSlotFlexibilitySelectorView } from './VisitSlotFlexibilitySelectorView'
import classes from './VisitSlotEditView.module.css'
import { CertificationsField, ServicesField } from './TokenFields'
import { PreferredCarerField } from './PreferredCarerField'
import { endPath, timeConflict, type VisitEditing } from './VisitEditing'
import { VisitLocationField } from './VisitLocationField'
import { flexibleMinutes, theirRange, withEnd, withFlexibleStart, withStart } from './visitTimes'

const getTeam = () => reqres.request('menu:selectedTeam') ?? 'all'

interface VisitSlotEditViewGeneralProps {
  editing: VisitEditing
  onRelease?: () => void
}

/** The time, client, carers, services and billing of a visit. */
export const VisitSlotEditViewGeneral = observer(function VisitSlotEditViewGeneral({
  editing,
  onRelease,
}: VisitSlotEditViewGeneralProps) {
  const { form } = editing
  const settings = vl.settings()
  const contact = settings.getInvoiceContactWithId(form.get('serviceFormId') ?? 0)
  const product = settings.getVisitTypeWithId(form.get('visitTypeId') ?? 0)
  const day = getDateString(editing.times.slotStartTime)
  return (
    <div className={classes.columns}>
      <Stack gap="md">
        {editing.choosesClient && <ClientAndDay editing={editing} />}
        {editing.hasOwnCarer ? (
          <CarerPanel editing={editing} onRelease={onRelease} />
        ) : (
          <DropDownPicker
            label={
              editing.choosesClient
                ? t('visits.carer for first visit')
                : t('visits.carer for this visit short', { date: day })
            }
            collection={vl.nurseCollection!.getActiveCarersForTeam(getTeam())}
            optionFormatter={(carer) => vl.nurseCollection!.getDistinctName(carer)}
            {...form.field('nurse_id', {
              show: (id) => vl.nurseCollection!.findDistinctName(id as number) ?? '',
            })}
            onChange={(id) => editing.chooseCarer(id)}
            clearable
          />
        )}
        <PlannedTime editing={editing} />
        <FlexibleStartField editing={editing} />
        <LimitedTextarea
          label={t('form.schedule.description')}
          placeholder={t('placeholders.enter text')}
          minRows={4}
          maxLength={longestDescription}
          {...form.text('description')}
          // Null would be replaced by the text of the series.
          onChange={(text) => form.set('description', text || (editing.visit.getDescription() && ''))}
        />
      </Stack>
      <Stack gap="md">
        <ServicesField form={form} />
        {isPropertyEnabled(EPropertyVisitEditShowRequiredCompliance) && <CertificationsField form={form} />}
        <Group gap="md" align="flex-start">
          <DropDownPicker
            label={t('form.schedule.required users')}
            w={150}
            collection={carerCounts}
            optionFormatter={({ id }) => String(id)}
            {...form.field('requiredUsers')}
            value={form.get('requiredUsers') || form.get('recurrenceInfo.recurrence.requiredUsers')}
          />
          {vl.userRole !== EUserRoleCarer && <PreferredCarerField form={form} />}
        </Group>
        <div className={classes.pair}>
          <DropDownPicker
            label={t('form.schedule.invoice contact')}
            placeholder={t('clients.dropdown.no invoice contact')}
            collection={withChosen(settings.activeFormsOfService, contact)}
            optionFormatter={(one) => one.getLocalizedName() ?? ''}
            {...form.field('serviceFormId', {
              show: (id) =>
                vl
                  .settings()
                  .getInvoiceContactWithId(id as number)
                  ?.getLocalizedName() ?? '',
            })}
            clearable
          />
          <DropDownPicker
            label={t('form.schedule.visit type')}
            placeholder={t('clients.dropdown.no visit type')}
            collection={withChosen(settings.activeVisitTypes, product)}
            optionFormatter={(one) => one.getLocalizedName() ?? ''}
            {...form.field('visitTypeId', { show: (id) => settings.getVisitTypeNameById(id as number) })}
            value={form.get('visitTypeId') ?? null}
            onChange={(id) => editing.chooseProduct(id)}
            clearable
          />
        </div>
        {isPropertyEnabled(EPropertyVisitEditShowAlternativeLocation) && <VisitLocationField form={form} />}
        {form.get('notes') && (
          <Textarea
            label={t('visits.carer notes')}
            readOnly
            autosize
            maxRows={5}
            value={form.get('notes')!}
          />
        )}
      </Stack>
    </div>
  )
})

const carerCounts = Array.from({ length: 64 }, (_, index) => ({ id: index + 1 }))

/** An option that was removed stays on the visits that have it. */
const withChosen = <M,>(active: M[], chosen: M | undefined) =>
  chosen && !active.includes(chosen) ? [...active, chosen] : active

const ClientAndDay = observer(function ClientAndDay({ editing }: { editing: VisitEditing }) {
  const { form, times } = editing
  return (
    <Group gap="md" align="flex-start">
      <DateField
        label={t('visits.date')}
        w={170}
        showDate
        value={getModelDateString(times.slotStartTime)}
        // When the field is emptied, the chosen day stays.
        onChange={(day) => day && editing.chooseDay(getDateFromModelDateString(day)!.getTime())}
      />
      <DropDownPicker
        label={t('clients.client')}
        required
        // The day is already filled in.
        data-autofocus={!editing.client || undefined}
        flex="1 1 200px"
        collection={withChosen(vl.clientCollection!.getActiveClientsForTeam(getTeam()), editing.client)}
        optionFormatter={(client) => vl.clientCollection!.getDistinctName(client)}
        {...form.field('client_id')}
        value={form.get('client_id') ?? null}
        onChange={(id) => editing.chooseClient(id)}
      />
    </Group>
  )
})

/** "10:00 - 10:30", the duration, and the different time of a colleague. */
const PlannedTime = observer(function PlannedTime({ editing }: { editing: VisitEditing }) {
  const { form, times, theirTimes } = editing
  const id = useId()
  const start = getShortTimeString(times.slotStartTime)
  const end = getShortTimeString(times.slotStartTime + times.duration * TIME_MINUTE)
  const isChanged = form.isChanged(timeConflict) || form.isChanged('recurrenceInfo.duration')
  const startError = form.field(timeConflict).error
  const { error: endError, onBlur: leaveEnd } = form.field(endPath)
  return (
    <Input.Wrapper
      id={id}
      label={t('visits.planned time')}
      labelProps={isChanged ? { 'data-changed': t('form.changed') } : undefined}
      error={startError ?? endError}
    >
      <Group gap="sm" className={classes.times}>
        <TimeField
          id={id}
          data-path={timeConflict}
          w={timeWidth()}
          error={!!startError}
          value={start}
          onChange={(time) => time && editing.typeTimes(withStart(times, time))}
        />
        {t('general.time range to')}
        <TimeField
          data-path={endPath}
          error={!!endError}
          onBlur={leaveEnd}
          aria-label={t('visits.end time')}
          w={timeWidth()}
          start={start}
          value={end}
          onChange={(time) => time && editing.typeTimes(withEnd(times, time))}
        />
        <span>
          {t('form.schedule.duration')}: {getShortTimeStringFromTimestamp(times.duration * TIME_MINUTE, true)}
        </span>
      </Group>
      {theirTimes && (
        <ColleagueNote
          form={{
            conflicts: form.conflicts,
            keepMine: editing.keepMyTimes,
            takeTheirs: editing.takeTheirTimes,
          }}
          path={timeConflict}
          show={() => theirRange(theirTimes, times)}
        />
      )}
    </Input.Wrapper>
  )
})

const FlexibleStartField = observer(function FlexibleStartField({ editing }: { editing: VisitEditing }) {
  const { times } = editing
  return (
    <VisitSlotFlexibilitySelectorView
      label={t('form.schedule.flexible start')}
      labelProps={editing.hasOtherFlexibility ? { 'data-changed': t('form.changed') } : undefined}
      start={times.slotStartTime}
      minutes={flexibleMinutes(times)}
      onChange={(minutes) => editing.setTimes(withFlexibleStart(times, minutes))}
    />
  )
})
