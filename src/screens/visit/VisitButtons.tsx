import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { AlertArea } from '../../ui/AlertArea'
import type { VisitProcess } from './VisitProcess'
import { getProcessText } from './visitRules'
import classes from './VisitScreen.module.css'

/** Always in reach at the bottom edge: the way back, and the next thing to do. */
export const VisitButtons = observer(function VisitButtons({ process }: { process: VisitProcess }) {
  const { visit, state, failure } = process
  const text = visit && getProcessText(visit)
  return (
    <div className={classes.bar}>
      {failure && (
        <div className={classes.failure}>
          <AlertArea>{failure}</AlertArea>
        </div>
      )}
      <div className={classes.buttons}>
        <Button variant="default" disabled={state === 'working'} onClick={() => process.closeVisit()}>
          {t('functions.close')}
        </Button>
        {text && (
          <Button
            className={classes.process}
            inert={state === 'loading'}
            loading={state === 'working' || state === 'left'}
            onClick={() => void process.processVisit()}
          >
            {t(text)}
          </Button>
        )}
      </div>
    </div>
  )
})
