import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { ActionBar } from '../../ui/actionPage'
import { useAction } from '../../ui/useAction'
import type { OpenVisit } from './OpenVisit'

/** The buttons at the bottom edge, always in reach: back, and the next step. */
export const VisitButtons = observer(function VisitButtons({
  process,
  hindrance,
}: {
  process: OpenVisit
  /** Why the next step isn't possible now. */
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
