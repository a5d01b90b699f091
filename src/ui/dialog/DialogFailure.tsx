import { Button } from '@mantine/core'
import { t } from '../../common/texts'
import { AlertArea } from '../AlertArea'
import classes from './Dialog.module.css'

/** Stands in a dialog that has failed while it drew; the screen behind it stays as it is. */
export const DialogFailure = ({ onClose }: { onClose: () => void }) => (
  <>
    <div className={classes.content}>
      <AlertArea>{t('general.unexpected error')}</AlertArea>
    </div>
    <div className={classes.buttons}>
      <Button variant="default" onClick={onClose}>
        {t('functions.close')}
      </Button>
    </div>
  </>
)
