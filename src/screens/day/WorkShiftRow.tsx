import { IconBriefcase } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import type { WorkShift } from '../../offline/WorkShift'
import { RowSign } from './RowSign'
import classes from './VisitRow.module.css'
import { useIsUnsent } from './visitRowData'
import { getTravelLines, getWorkShiftTimes } from './workShiftLines'

interface WorkShiftRowProps {
  shift: WorkShift
  /** 00:00 of the day that is shown. */
  selectedDate: Date
  editWorkShift: (shift: WorkShift) => void
}

/** A work shift in the list of a day. A tap anywhere on it opens its report. */
export const WorkShiftRow = observer(function WorkShiftRow({
  shift,
  selectedDate,
  editWorkShift,
}: WorkShiftRowProps) {
  const isUnsent = useIsUnsent(shift.getCacheHash(), shift, shift.id ? shift.url() : 'workshifts')
  const isReported = !shift.isNotStarted()
  const times = getWorkShiftTimes(shift.attributes, selectedDate)
  return (
    <li className={classes.row} data-visit-look={isReported ? 'complete' : undefined}>
      <div className={classes.person}>
        <IconBriefcase aria-hidden />
      </div>
      <div className={classes.lines}>
        <div className={classes.times}>
          {times ? (
            <>
              <div>
                {t('workShift.work shift')}: <strong>{times.planned}</strong>
              </div>
              {times.actual && <span className={classes.addition}>{times.actual}</span>}
            </>
          ) : (
            t('workShift.no work shift')
          )}
        </div>
        {getTravelLines(shift.attributes).map((line) => (
          <div key={line} className={classes.line}>
            {line}
          </div>
        ))}
        <button type="button" className={classes.report} onClick={() => editWorkShift(shift)}>
          {t(isReported ? 'workShift.edit work shift' : 'workShift.finish work shift')}
        </button>
      </div>
      <div className={classes.accessory}>
        <RowSign accessory={isUnsent ? 'unsent' : isReported ? 'complete' : 'open'} />
      </div>
    </li>
  )
})
