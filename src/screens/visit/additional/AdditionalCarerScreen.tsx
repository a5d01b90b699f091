import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { ScreenProps } from '../../../common/screenProps'
import { EVisitStatusStarted } from '../../../model/visit/constants'
import { CancelledVisit } from '../CancelledVisit'
import { SleepInView } from '../features/SleepInView'
import { VisitFrame } from '../VisitFrame'
import { VisitNotes } from '../VisitNotes'
import classes from '../VisitScreen.module.css'
import { VisitTimes } from '../VisitTimes'
import { AdditionalCarerProcess } from './AdditionalCarerProcess'

declare module '../../../common/screenProps' {
  interface ScreenProps {
    visitProcessAdditionalCarer: { id: string }
  }
}

/** The page of a visit for those who help its main carer: they report their own times, and read the rest. */
const AdditionalCarerScreen = observer(function AdditionalCarerScreen({
  id,
}: ScreenProps['visitProcessAdditionalCarer']) {
  const [process] = useState(() => new AdditionalCarerProcess(Number(id)))
  const { visit, activity } = process
  const isUnderWay = !!activity?.isStarted()
  return (
    <VisitFrame process={process} cancellation={visit && <CancelledVisit visit={visit} />}>
      {visit && (isUnderWay || !visit.isCancelled()) && (
        <>
          <section className={classes.section}>
            <VisitNotes visit={visit} />
          </section>
          <VisitTimes
            visit={visit}
            times={process.times}
            isEnabled={isUnderWay}
            endsNow={activity?.get('status') === EVisitStatusStarted}
            onChange={(changes) => process.setTimes(changes)}
          >
            {visit.isClientVisit() && <SleepInView visit={visit} isReadOnly />}
          </VisitTimes>
        </>
      )}
    </VisitFrame>
  )
})

export default AdditionalCarerScreen
