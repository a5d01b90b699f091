import { Checkbox } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyClientNotesEnabled } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { EVisitStatusStarted } from '../../model/visit/constants'
import type { Visit } from '../../model/visit/Visit'
import { Dictation } from '../../ui/dictation'
import { LimitedTextarea } from '../../ui/TextCounter'
import { SleepInView } from './features/SleepInView'
import { VisitNotes } from './VisitNotes'
import { getTimes, type VisitProcess } from './VisitProcess'
import { isReadOnly as isVisitReadOnly } from './visitRules'
import classes from './VisitScreen.module.css'
import { VisitTimes } from './VisitTimes'

const longestNotes = 65_535

/** What the carer reports about the visit as a whole: notes, times and what else the organisation wants to know. */
export const VisitReport = observer(function VisitReport({
  process,
  visit,
}: {
  process: VisitProcess
  visit: Visit
}) {
  const isReadOnly = isVisitReadOnly(visit)
  const notes = visit.get('notes') ?? ''
  const setNotes = (text: string) => process.setNotes(text)
  return (
    <>
      <section className={classes.section}>
        {isReadOnly ? (
          <VisitNotes visit={visit} />
        ) : (
          <>
            <LimitedTextarea
              label={t('visits.visit notes')}
              maxLength={longestNotes}
              isCut
              value={notes}
              onChange={setNotes}
            />
            <Dictation text={notes} onText={setNotes} />
          </>
        )}
        {!isReadOnly && visit.isClientVisit() && !isPropertyEnabled(EPropertyClientNotesEnabled) && (
          <Checkbox
            mt="sm"
            label={t('visits.notify manager')}
            description={process.notifyManager && t('visits.notification helper')}
            checked={process.notifyManager}
            onChange={(event) => process.setNotifyManager(event.currentTarget.checked)}
          />
        )}
      </section>
      <VisitTimes
        visit={visit}
        times={getTimes(visit)}
        isEnabled={!isReadOnly && !process.isCancelling}
        endsNow={visit.get('status') === EVisitStatusStarted}
        onChange={(changes) => process.setTimes(changes)}
      >
        {visit.isClientVisit() && <SleepInView visit={visit} isReadOnly={isReadOnly} />}
      </VisitTimes>
    </>
  )
})
