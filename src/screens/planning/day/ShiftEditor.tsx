import { Popover } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getTimeOnAxis } from '../timeAxis'
import { WorkSlot } from '../../../model/work/WorkSlot'
import type { Lane } from '../Lane'
import { WorkShiftEditModal } from '../tools/WorkShiftEditModal'
import classes from './CarerMenu.module.css'
import type { DayView } from './DayView'
import { findFirstShift } from './findFirstShift'

/** Edits the carer's first shift of the day, or a new one, below the carer's name. */
export const ShiftEditor = observer(function ShiftEditor({ lane, view }: { lane: Lane; view: DayView }) {
  const [shift] = useState(() => findFirstShift(lane)?.clone() ?? makeShift(lane))
  const close = () => {
    // Another carer's editor may be open by now.
    if (view.shiftOf === lane.carerId) view.set({ shiftOf: null })
  }
  return (
    <Popover
      opened
      onDismiss={close}
      position="bottom-start"
      arrowOffset={24}
      closeOnClickOutside={false}
      trapFocus
      returnFocus
    >
      <Popover.Target>
        <span className={classes.anchor} />
      </Popover.Target>
      <Popover.Dropdown>
        <WorkShiftEditModal board={view.board} model={shift} onClose={close} />
      </Popover.Dropdown>
    </Popover>
  )
})

const at = (day: Date, hour: number) => getTimeOnAxis(day, hour * 60).getTime()

const makeShift = ({ carerId, board: { startDate } }: Lane) =>
  new WorkSlot({
    nurseId: carerId,
    slotStartTime: at(startDate, 8),
    slotEndTime: at(startDate, 16),
    seriesStartTime: startDate.getTime(),
  })
