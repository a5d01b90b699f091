import { Box, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import type { ScreenProps } from '../../common/screenProps'
import { Nurse } from '../../model/user/Nurse'
import { Loadable } from '../../ui/Loadable'
import { useLoaded } from '../../ui/useLoaded'
import { ClientSchedule } from './calendar/ClientSchedule'

/** A carer's name, and below it the calendar. */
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
