import { Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useLayoutEffect, useState } from 'react'
import { getDateString, getShortTimeString } from '../../common/dates'
import { inFinland, isPropertyEnabled } from '../../common/properties'
import { EPropertyMobileShowTravelReports } from '../../common/propertyNames'
import { t } from '../../common/texts'
import type { WorkShift } from '../../offline/WorkShift'
import { ActionPage, ActionSection } from '../../ui/actionPage'
import { useDialogPlace } from '../../ui/dialog'
import { TimeRangeInput } from '../../ui/time/TimeRangeInput'
import type { CarerDay } from './CarerDay'
import { TravelReportInput } from './TravelReportInput'
import { WorkShiftReport } from './WorkShiftReport'

/** Shown instead of the day while the carer reports a work shift, or changes the report. */
export const WorkShiftEditView = observer(function WorkShiftEditView({
  day,
  shift,
}: {
  day: CarerDay
  shift: WorkShift
}) {
  const [report] = useState(() => new WorkShiftReport(day, shift))
  // When the phone is unlocked, the day opens anew, except under a dialog: this counts as one, and stays with what is typed.
  useDialogPlace()
  useLayoutEffect(() => {
    // In braces, since newer browsers return a promise here, which is no clean-up function.
    window.scrollTo({ top: 0 })
  }, [])
  const { plannedStartTime, plannedEndTime } = report.shift.attributes
  const isReported = !report.shift.isNotStarted()
  const close = () => day.editWorkShift(null)
  return (
    <ActionPage
      title={t('workShift.title')}
      action={t(isReported ? 'workShift.save work shift' : 'workShift.finish work shift')}
      onAction={async () => {
        if (await report.save()) close()
      }}
      isRunning={report.state === 'saving'}
      failure={report.failure}
      onClose={close}
    >
      <ActionSection>
        <Text>
          {plannedStartTime && getDateString(plannedStartTime)}{' '}
          <strong>
            {getShortTimeString(plannedStartTime, ' ')} - {getShortTimeString(plannedEndTime, ' ')}
          </strong>
        </Text>
        <TimeRangeInput
          actualStartTime={report.get('actualStartTime')}
          actualEndTime={report.get('actualEndTime')}
          plannedStartTime={plannedStartTime}
          plannedEndTime={plannedEndTime}
          isEnabled
          showPlannedIfNoActual
          showTimeLabels={!inFinland()}
          setEndTimeToCurrentTime={isReported}
          onChange={(times) => report.change(times)}
        />
      </ActionSection>
      {isPropertyEnabled(EPropertyMobileShowTravelReports) && <TravelReportInput report={report} />}
    </ActionPage>
  )
})
