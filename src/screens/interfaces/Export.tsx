import { Button, Checkbox, Group, Paper, Stack, Title } from '@mantine/core'
import { IconChevronRight, IconDownload } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ApiUrls } from '../../common/ApiUrls'
import { now } from '../../common/clock'
import { saveCsv } from '../../common/csv'
import { getModelDateString } from '../../common/dates'
import { requestList } from '../../common/http'
import { t } from '../../common/texts'
import { Client } from '../../model/client/Client'
import { Nurse } from '../../model/user/Nurse'
import { AlertArea } from '../../ui/AlertArea'
import { useAction } from '../../ui/useAction'
import { loadNames, peopleTable } from './personColumns'
import { columnsOf, type PeopleKind } from './readPeople'

declare module '../../common/screenProps' {
  interface ScreenProps {
    export: NoProps
  }
}

async function loadPeople(kind: PeopleKind, withFormer: boolean) {
  await loadNames()
  if (kind === 'clients') {
    const clients = await requestList<object>(ApiUrls.API_V1_EXPORT_CLIENT_CSV)
    return clients
      .map((values) => new Client(values))
      .filter((client) => withFormer || !client.hasServiceEnded())
  }
  const carers = await requestList<object>(ApiUrls.API_V1_EXPORT_NURSE_CSV)
  return carers.map((values) => new Nurse(values)).filter((carer) => withFormer || carer.isEnabled())
}

/** Exports files for other systems. */
const Export = observer(function Export() {
  return (
    <Paper p="lg" m="lg">
      <Title order={1} size="h2" mb="md">
        {t('nav.export')}
      </Title>
      <Stack gap="lg" align="flex-start">
        <PeopleExport kind="clients" />
        <PeopleExport kind="nurses" />
        <Button
          component="a"
          href="#interfaces/export/velho"
          variant="default"
          rightSection={<IconChevronRight size={18} aria-hidden />}
        >
          {t('interfaces.shift planner')}
        </Button>
      </Stack>
    </Paper>
  )
})

const PeopleExport = observer(function PeopleExport({ kind }: { kind: PeopleKind }) {
  const [withFormer, setWithFormer] = useState(false)
  const isOfClients = kind === 'clients'
  const name = t(isOfClients ? 'people.clients' : 'people.carers')
  const download = useAction(async () => {
    const people = await loadPeople(kind, withFormer)
    saveCsv(`${name} ${getModelDateString(now())}`, peopleTable(columnsOf(kind), people))
  })
  return (
    <Stack component="section" gap="sm" align="flex-start">
      <Title order={2} size="h3">
        {name}
      </Title>
      <Checkbox
        label={t(isOfClients ? 'interfaces.with former clients' : 'interfaces.with former carers')}
        checked={withFormer}
        onChange={(event) => setWithFormer(event.currentTarget.checked)}
      />
      <Group>
        <Button
          variant="default"
          leftSection={<IconDownload size={18} aria-hidden />}
          loading={download.isRunning}
          onClick={() => void download.run()}
        >
          {t(isOfClients ? 'interfaces.download clients' : 'interfaces.download carers')}
        </Button>
      </Group>
      <AlertArea>{download.failure}</AlertArea>
    </Stack>
  )
})

export default Export
