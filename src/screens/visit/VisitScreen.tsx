import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { ScreenProps } from '../../common/screenProps'
import { t } from '../../common/texts'
import { useAction } from '../../ui/useAction'
import { CancelledVisit } from './CancelledVisit'
import { VisitFunctions } from './extra/VisitFunctions'
import { VisitFrame } from './VisitFrame'
import { VisitProcess } from './VisitProcess'
import { VisitReport } from './VisitReport'
import { canUncancel } from './visitRules'

declare module '../../common/screenProps' {
  interface ScreenProps {
    visitProcess: { id: string }
  }
}

/** The main carer's page for one visit to a client, or one carer task. */
const VisitScreen = observer(function VisitScreen({ id }: ScreenProps['visitProcess']) {
  const [process] = useState(() => new VisitProcess(Number(id)))
  const { visit } = process
  return (
    <VisitFrame
      process={process}
      hindrance={process.isCancelling ? t('visits.cancellation.is open') : null}
      cancellation={
        visit && (
          <CancelledVisit visit={visit}>
            {canUncancel(visit) && <UncancelButton process={process} />}
          </CancelledVisit>
        )
      }
    >
      {visit && !visit.isCancelled() && <VisitReport process={process} visit={visit} />}
      {visit && <VisitFunctions process={process} visit={visit} />}
    </VisitFrame>
  )
})

/** For a cancelled visit that takes place after all. */
const UncancelButton = observer(function UncancelButton({ process }: { process: VisitProcess }) {
  const { run, isRunning } = useAction(() => process.uncancelVisit())
  return (
    <Button
      variant="default"
      fullWidth
      inert={process.state !== 'ready'}
      loading={isRunning}
      onClick={() => void run()}
    >
      {t('visits.cancellation.uncancel')}
    </Button>
  )
})

export default VisitScreen
