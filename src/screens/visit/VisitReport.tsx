import { Checkbox, Text, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyVisitTimeEditDisabled, EPropertyClientNotesEnabled } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { EVisitStatusStarted } from '../../model/visit/constants'
import type { Visit } from '../../model/visit/Visit'
import { track } from '../../platform/analytics'
import { LimitedTextarea } from '../../ui/TextCounter'
import { PauseableTimeRangeInput, PauseableTimeRangeInputMode } from './PauseableTimeRangeInput'
import type { VisitProcess } from './VisitProcess'
import { isReadOnly } from './visitRules'
import classes from './VisitScreen.module.css'

const longestNotes = 65_535

/** What the carer says of the visit as a whole: notes and times. */
export const VisitReport = observer(function VisitReport({
  process,
  visit,
}: {
  process: VisitProcess
  visit: Visit
}) {
  const readOnly = isReadOnly(visit)
  const notes = visit.get('notes') ?? ''
  const { actualStartTime, actualEndTime, plannedStartTime, plannedEndTime } = visit.attributes
  return (
    <>
      <section className={classes.section}>
        {readOnly ? (
          <>
            <Title order={2} size="h3">
              {t('visits.visit notes')}
            </Title>
            <Text className={classes.notes}>{notes || '-'}</Text>
          </>
        ) : (
          <LimitedTextarea
            label={t('visits.visit notes')}
            maxLength={longestNotes}
            value={notes}
            onChange={(text) => process.setNotes(text)}
          />
        )}
        {!readOnly && visit.isTaskTypeVisit() && !isPropertyEnabled(EPropertyClientNotesEnabled) && (
          <Checkbox
            mt="sm"
            label={t('visits.notify manager')}
            description={process.notifyManager && t('visits.notification helper')}
            checked={process.notifyManager}
            onChange={(event) => process.setNotifyManager(event.currentTarget.checked)}
          />
        )}
      </section>
      <section className={classes.section}>
        <Title order={2} size="h3" mb="sm">
          {t('visits.visit time')}
        </Title>
        <PauseableTimeRangeInput
          mode={
            isPropertyEnabled(EPropertyVisitTimeEditDisabled)
              ? PauseableTimeRangeInputMode.DISABLED
              : PauseableTimeRangeInputMode.NORMAL
          }
          {...{ actualStartTime, actualEndTime, plannedStartTime, plannedEndTime }}
          isEnabled={!readOnly}
          setEndTimeToCurrentTime={visit.get('status') === EVisitStatusStarted}
          updateRangeLengthStyle
          onChange={(times) => process.setActualTimes(times)}
          onEdit={(time) => track('nurseActualTimeEdit', time, { visit: visit.id })}
        />
      </section>
    </>
  )
})
