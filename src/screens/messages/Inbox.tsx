import { Box, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { Empty } from '../../ui/Loadable'

/** Carers can't answer a text message, and nothing else sends any here. */
export const Inbox = observer(function Inbox() {
  return (
    <Box p="lg">
      <Title order={1} size="h2">
        {t('nav.messages')}
      </Title>
      <Empty>{t('messages.no messages')}</Empty>
    </Box>
  )
})
