import { Skeleton, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { now } from '../../common/clock'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Visit } from '../../model/visit/Visit'
import { WorkShift } from '../../offline/WorkShift'
import { trackTiming } from '../../platform/analytics'
import { SteadyList } from '../../ui/SteadyList'
import { orderRows } from './dayRows'
import classes from './NurseDayList.module.css'
import { VisitRow, type RowOptions } from './VisitRow'
import { WorkShiftRow } from './WorkShiftRow'

interface NurseDayListProps extends RowOptions {
  visits: readonly Visit[]
  /** Only a carer's own day has them. */
  workShifts?: readonly WorkShift[]
  editWorkShift?: (shift: WorkShift) => void
  isLoading: boolean
  /** Whether the day could not be loaded: an empty list then only means that the phone knows of no visits. */
  isMissing?: boolean
  /** Leaves out carer tasks. */
  filterEvents?: boolean
}

/** The visits, tasks and work shifts of one carer's day. */
export const NurseDayList = observer(function NurseDayList({
  visits,
  workShifts = [],
  editWorkShift = () => undefined,
  isLoading,
  isMissing,
  filterEvents,
  ...options
}: NurseDayListProps) {
  useLoadingTime(isLoading)
  if (isLoading) return <LoadingRows />
  const shown = orderRows(filterEvents ? visits.filter((visit) => visit.isClientVisit()) : visits, workShifts)
  if (!shown.length) {
    return (
      <div className={classes.empty}>
        <Text size="lg">{t(isMissing ? 'visits.day not on phone' : 'visits.no visits')}</Text>
      </div>
    )
  }
  return (
    <>
      {isMissing && (
        <Text c="red.6" p="lg">
          {t('general.could not fetch data')}
        </Text>
      )}
      <SteadyList className={classes.list}>
        {shown.map((entry) =>
          entry instanceof WorkShift ? (
            <WorkShiftRow
              key={entry.getCacheHash()}
              shift={entry}
              selectedDate={options.selectedDate}
              editWorkShift={editWorkShift}
            />
          ) : (
            <VisitRow key={entry.id} visit={entry} {...options} />
          ),
        )}
      </SteadyList>
    </>
  )
})

/** Reports once how long the first day took to load. */
function useLoadingTime(isLoading: boolean) {
  const start = useRef<number | null>(null)
  const isTold = useRef(false)
  useEffect(() => {
    start.current ??= now()
    if (isLoading || isTold.current) return
    isTold.current = true
    trackTiming('Carer', `${vl.phoneApp ? 'Mobile' : 'Web'} visit list`, now() - start.current)
  }, [isLoading])
}

const LoadingRows = observer(function LoadingRows() {
  return (
    <div className="standIn" role="status" aria-label={t('general.loading')}>
      {[0, 1, 2].map((row) => (
        <div key={row} className={classes.loading}>
          <Skeleton circle height={44} />
          <div>
            <Skeleton height={20} width="60%" />
            <Skeleton height={18} width="45%" />
            <Skeleton height={40} />
          </div>
        </div>
      ))}
    </div>
  )
})
