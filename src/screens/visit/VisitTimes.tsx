import { Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { t } from '../../common/texts'
import type { Visit } from '../../model/visit/Visit'
import { track } from '../../platform/analytics'
import { PauseableTimeRangeInput } from './PauseableTimeRangeInput'
import type { ReportedTimes } from './reportedTimes'
import classes from './VisitScreen.module.css'

interface VisitTimesProps {
  visit: Visit
  times: ReportedTimes
  isEnabled: boolean
  /** Whether the visit is still going on. Until its end is known, the current time is shown for it. */
  endsNow: boolean
  onChange: (changes: Partial<ReportedTimes>) => void
  /** Further inputs about the time. */
  children?: ReactNode
}

export const VisitTimes = observer(function VisitTimes({
  visit,
  times,
  isEnabled,
  endsNow,
  onChange,
  children,
}: VisitTimesProps) {
  const { actualStartTime, actualEndTime, duration, resumedAt } = times
  return (
    <section className={classes.section}>
      <Title order={2} size="h3" mb="sm">
        {t('visits.visit time')}
      </Title>
      <PauseableTimeRangeInput
        name={String(visit.id)}
        {...{ actualStartTime, actualEndTime, duration, resumedAt }}
        plannedStartTime={visit.getPlannedStartTime()}
        plannedEndTime={visit.getPlannedEndTime()}
        isEnabled={isEnabled}
        setEndTimeToCurrentTime={endsNow}
        updateRangeLengthStyle
        onChange={onChange}
        onEdit={(time) => track('nurseActualTimeEdit', time, { visit: visit.id })}
      />
      {children}
    </section>
  )
})
