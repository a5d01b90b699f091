import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../common/texts'

/** Stands in an `AlertArea`, below what went wrong. */
export const RetryButton = observer(function RetryButton({ onClick }: { onClick: () => void }) {
  return (
    <Button variant="default" onClick={onClick}>
      {t('functions.retry')}
    </Button>
  )
})
