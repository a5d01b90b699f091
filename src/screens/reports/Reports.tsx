import { Button, Paper, SimpleGrid, Stack, Title } from '@mantine/core'
import { IconChevronRight } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { PageTitle } from '../../ui/PageTitle'
import { getReportGroups } from './reportLinks'

declare module '../../common/screenProps' {
  interface ScreenProps {
    reports: NoProps
  }
}

/** The page from which each report opens. */
export default observer(function Reports() {
  return (
    <>
      <PageTitle>{t('nav.reports')}</PageTitle>
      <SimpleGrid cols={{ base: 1, sm: 2, lg: 3 }} spacing="lg" p="lg">
        {getReportGroups(vl.userRole).map(({ heading, reports }) => (
          <Paper key={heading} component="section" p="lg">
            <Title order={2} size="h3" mb="md">
              {t(heading)}
            </Title>
            <Stack gap="sm">
              {reports.map(({ label, to }) => (
                <Button
                  key={to}
                  component="a"
                  href={to}
                  variant="default"
                  justify="space-between"
                  rightSection={<IconChevronRight size={18} aria-hidden />}
                >
                  {t(label)}
                </Button>
              ))}
            </Stack>
          </Paper>
        ))}
      </SimpleGrid>
    </>
  )
})
