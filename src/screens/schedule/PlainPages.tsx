import { Box, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import type { ScreenProps } from '../../common/screenProps'
import { Nurse } from '../../model/user/Nurse'
import { getClientWithoutFetch } from '../../model/sharedData'
import { Loadable } from '../../ui/Loadable'
import { useLoaded } from '../../ui/useLoaded'
import { ClientSchedule } from './calendar/ClientSchedule'

/** A client's name, and below it the calendar. */
export const ClientPage = observer(function ClientPage({ id, queryParams }: ScreenProps['clientPage']) {
  const client = useLoaded(id, () => getClientWithoutFetch(id)!.fetch())
  return (
    <Loadable of={client}>
      {(record) => (
        <Page title={record.getFullName()}>
          <ClientSchedule client={record} queryParams={queryParams} />
        </Page>
      )}
    </Loadable>
  )
})

/** The same of a carer. */
export const NursePage = observer(function NursePage({ id, queryParams }: ScreenProps['nursePage']) {
  const carer = useLoaded(id, () => new Nurse({ id: Number(id) }).fetch())
  return (
    <Loadable of={carer}>
      {(record) => (
        <Page title={record.getFullName()}>
          <ClientSchedule carer={record} queryParams={queryParams} />
        </Page>
      )}
    </Loadable>
  )
})

const Page = ({ title, children }: { title: string; children: ReactNode }) => (
  <Box p="md">
    <Title order={1} mb="sm">
      {title}
    </Title>
    {children}
  </Box>
)
