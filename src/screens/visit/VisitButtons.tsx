import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { ActionBar } from '../../ui/actionPage'
import { useAction } from '../../ui/useAction'
import type { OpenVisit } from './OpenVisit'

/** Always in reach at the bottom edge: the way back, and the next thing to do. */
export const VisitButtons = observer(function VisitButtons({
  process,
  hindrance,
}: {
  process: OpenVisit
  /** Why the next thing can't be done now. */
  hindrance?: string | null
}) {
  const { processText, state, failure } = process
  const { run, isRunning } = useAction(() => process.processVisit())
  return (
    <ActionBar failure={failure} hindrance={processText && hindrance}>
      <Button variant="default" disabled={state === 'working'} onClick={() => process.closeVisit()}>
        {t('functions.close')}
      </Button>
      {processText && (
        <Button
          data-next
          inert={state !== 'ready'}
          disabled={!!hindrance}
          loading={isRunning || state === 'left'}
          onClick={() => void run()}
        >
          {t(processText)}
        </Button>
      )}
    </ActionBar>
  )
})
