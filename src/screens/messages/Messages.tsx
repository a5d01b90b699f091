import { Anchor, Breadcrumbs, Stack, Tabs, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { ComposeForm } from './ComposeForm'
import { Inbox } from './Inbox'

declare module '../../common/screenProps' {
  interface ScreenProps {
    messages: { activeTab: string }
  }
}

const addresses: Record<string, string> = { inbox: 'messages', compose: 'messages/compose' }

/** The message centre: what has come in, and a new message. Any other tab shows the inbox. */
export default observer(function Messages({ activeTab }: { activeTab: string }) {
  const isCompose = activeTab === 'compose'
  const open = (tab: string | null) => tab && void vl.router?.navigate(addresses[tab]!, { trigger: true })
  return (
    <Stack p="lg" gap="lg">
      <Breadcrumbs>
        <Anchor href="#messages">{t('nav.messages')}</Anchor>
        <Text>{t(isCompose ? 'messages.compose' : 'messages.inbox')}</Text>
      </Breadcrumbs>
      <Tabs value={activeTab} onChange={open}>
        <Tabs.List>
          <Tabs.Tab value="inbox" mih={48}>
            {t('messages.inbox')}
          </Tabs.Tab>
          <Tabs.Tab value="compose" mih={48}>
            {t('messages.compose')}
          </Tabs.Tab>
        </Tabs.List>
      </Tabs>
      {isCompose ? <ComposeForm /> : <Inbox />}
    </Stack>
  )
})
