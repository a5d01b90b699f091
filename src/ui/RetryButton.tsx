import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../common/texts'

/** For an `AlertArea`, below the message. */
export const RetryButton = observer(function RetryButton({ onClick }: { onClick: () => void }) {
  return (
    <Button variant="default" onClick={onClick}>
      {t('functions.retry')}
    </Button>
  )
})
