import { Anchor, Box, Breadcrumbs, Paper, Tabs } from '@mantine/core'
import { IconChevronRight } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { TabRow } from '../../ui/TabRow'
import { ComposeForm } from './ComposeForm'
import { Inbox } from './Inbox'

declare module '../../common/screenProps' {
  interface ScreenProps {
    messages: { activeTab: string }
  }
}

const tabs = ['inbox', 'compose'] as const

/** The message centre, with an inbox and a form for a new message. Any other tab shows the inbox. */
export default observer(function Messages({ activeTab }: { activeTab: string }) {
  const shown = activeTab === 'compose' ? 'compose' : 'inbox'
  const open = (tab: string | null) =>
    void vl.router?.navigate(tab === 'compose' ? 'messages/compose' : 'messages', { trigger: true })
  return (
    <Box px="lg" pb="lg">
      <Breadcrumbs separator={<IconChevronRight size={16} />} mih={40} fz="sm">
        <Anchor href="#messages" py={14} my={-14}>
          {t('nav.messages')}
        </Anchor>
        <span aria-current="page">{t(`messages.${shown}`)}</span>
      </Breadcrumbs>
      <Paper>
        <Tabs value={shown} onChange={open}>
          <TabRow value={shown}>
            {tabs.map((tab) => (
              <Tabs.Tab key={tab} value={tab} mih={48}>
                {t(`messages.${tab}`)}
              </Tabs.Tab>
            ))}
          </TabRow>
        </Tabs>
        {shown === 'compose' ? <ComposeForm /> : <Inbox />}
      </Paper>
    </Box>
  )
})
