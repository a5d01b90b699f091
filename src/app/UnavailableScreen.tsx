import { Button, Stack, Text, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../common/texts'

/** Stands in for a part of the system that this installation doesn't have. */
export const UnavailableScreen = observer(function UnavailableScreen() {
  return (
    <Stack align="center" p="xl" gap="md">
      <Title order={2}>{t('general.not available')}</Title>
      <Text>{t('general.not available text')}</Text>
      <Button variant="default" onClick={() => history.back()}>
        {t('functions.back')}
      </Button>
    </Stack>
  )
})
