import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import { useAction } from '../../../ui/useAction'
import type { VisitProcess } from '../VisitProcess'

/** The visit takes place after all. */
export const UncancelButton = observer(function UncancelButton({ process }: { process: VisitProcess }) {
  const { run, isRunning } = useAction(() => process.uncancelVisit())
  return (
    <Button variant="default" fullWidth loading={isRunning} onClick={() => void run()}>
      {t('visits.cancellation.uncancel')}
    </Button>
  )
})
