import { Box, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { Empty } from '../../ui/Loadable'

/** Always empty, because carers can't answer a text message and nobody else sends any here. */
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
