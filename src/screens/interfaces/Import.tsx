import {
  Anchor,
  Box,
  Button,
  FileButton,
  Group,
  Paper,
  SegmentedControl,
  Stack,
  Text,
  Title,
} from '@mantine/core'
import { IconCircleCheckFilled, IconExclamationCircle, IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import { saveCsv } from '../../common/csv'
import { getDateFromModelDateString, getDateString } from '../../common/dates'
import { t } from '../../common/texts'
import { addressLine } from '../../model/address/addressLine'
import { Client } from '../../model/client/Client'
import { AlertArea } from '../../ui/AlertArea'
import { DataTable, type Column } from '../../ui/table'
import { useAction } from '../../ui/useAction'
import { PeopleImport, type ImportLine } from './PeopleImport'
import { columnsOf } from './readPeople'

declare module '../../common/screenProps' {
  interface ScreenProps {
    import: NoProps
  }
}

/** Imports new clients or carers from a spreadsheet's file. */
const Import = observer(function Import() {
  return (
    <Paper p="lg" m="lg">
      <Title order={1} size="h2" mb="md">
        {t('nav.import')}
      </Title>
      <FileOfPeople />
    </Paper>
  )
})

const FileOfPeople = observer(function FileOfPeople() {
  const [people] = useState(() => new PeopleImport())
  const forgetFile = useRef<() => void>(null)
  const reading = useAction((file: File) => people.choose(file))
  const storing = useAction(() => people.store())
  const isBusy = reading.isRunning || storing.isRunning
  const isOfClients = people.kind === 'clients'
  const [newOnes, wrongOnes] = [people.count('NEW'), people.count('REFUSED')]
  const canStore = newOnes > 0 && !wrongOnes

  function choose(file: File | null) {
    if (!file) return
    // Lets the user choose the same file again after correcting it.
    forgetFile.current?.()
    void reading.run(file)
  }

  return (
    <Stack>
      <Text>{t('interfaces.what to import')}</Text>
      <Group>
        <SegmentedControl
          data={[
            { value: 'clients', label: t('people.clients') },
            { value: 'nurses', label: t('people.carers') },
          ]}
          value={people.kind}
          onChange={(kind) => people.setKind(kind)}
          disabled={isBusy}
        />
        <FileButton resetRef={forgetFile} accept=".csv,.txt,text/csv" onChange={choose}>
          {(button) => (
            <Button
              {...button}
              variant={canStore ? 'default' : 'filled'}
              loading={reading.isRunning}
              disabled={storing.isRunning}
            >
              {t('interfaces.choose file')}
            </Button>
          )}
        </FileButton>
        <Button
          variant="subtle"
          onClick={() =>
            saveCsv(t(isOfClients ? 'people.clients' : 'people.carers'), [
              columnsOf(people.kind).map(({ label }) => t(label)),
            ])
          }
        >
          {t('interfaces.empty file')}
        </Button>
      </Group>
      {people.fileName && <Text fw={650}>{people.fileName}</Text>}
      <AlertArea>{[...reading.failure, ...storing.failure]}</AlertArea>
      <AlertArea>{people.problem}</AlertArea>
      {wrongOnes > 0 && <AlertArea>{t('interfaces.wrong lines', { count: wrongOnes })}</AlertArea>}
      {people.doubtful > 0 && (
        <AlertArea kind="warning">{t('interfaces.may be twice', { count: people.doubtful })}</AlertArea>
      )}
      {people.leftOut.length > 0 && (
        <AlertArea kind="warning">
          {t('interfaces.columns left out', { columns: people.leftOut.join(', ') })}
        </AlertArea>
      )}
      {people.stored !== null && (
        <AlertArea kind="success">
          {t(isOfClients ? 'interfaces.clients imported' : 'interfaces.carers imported', {
            count: people.stored,
          })}{' '}
          <Anchor href={isOfClients ? '#people/clients' : '#people/carers'}>
            {t(isOfClients ? 'people.clients' : 'people.carers')}
          </Anchor>
        </AlertArea>
      )}
      {people.stored !== null && people.withoutPlace > 0 && (
        <AlertArea kind="warning">{t('interfaces.not on the map', { count: people.withoutPlace })}</AlertArea>
      )}
      {people.lines.length > 0 && (
        <>
          {canStore && (
            <Group>
              <Button
                loading={storing.isRunning}
                disabled={reading.isRunning}
                onClick={() => void storing.run()}
              >
                {t(isOfClients ? 'interfaces.import clients' : 'interfaces.import carers', {
                  count: newOnes,
                })}
              </Button>
            </Group>
          )}
          {!newOnes && !wrongOnes && <AlertArea kind="info">{t('interfaces.all known')}</AlertArea>}
          <DataTable
            of={people.lines}
            columns={lineColumns()}
            keyOf={({ number }) => number}
            order={{ column: 'state', isDescending: false }}
          />
        </>
      )}
    </Stack>
  )
})

/** Refused lines come first. */
const states = ['REFUSED', 'NEW', 'KNOWN'] as const
const signs = {
  REFUSED: <IconExclamationCircle size={16} color="var(--mantine-color-red-7)" aria-hidden />,
  NEW: <IconPlus size={16} aria-hidden />,
  KNOWN: <IconCircleCheckFilled size={16} color="var(--mantine-color-green-7)" aria-hidden />,
}

function lineColumns(): Column<ImportLine>[] {
  const remarksOf = ({ state, errors, mended, mayBeKnown }: ImportLine) =>
    [...(mayBeKnown ? [t('interfaces.may be known')] : []), ...(state === 'NEW' ? mended : errors)].join(
      ' · ',
    )
  return [
    { name: 'number', label: t('interfaces.line'), value: ({ number }) => number, isNumber: true, width: 60 },
    {
      name: 'state',
      label: t('interfaces.state'),
      value: ({ state, mayBeKnown }) => states.indexOf(state) - (mayBeKnown ? 0.5 : 0),
      show: ({ state }) => (
        <Group gap={6} wrap="nowrap">
          {signs[state]}
          {t(`interfaces.states.${state}`)}
        </Group>
      ),
      width: 150,
    },
    { name: 'name', label: t('form.name'), value: ({ person }) => person.getFullName(), width: '15%' },
    {
      name: 'dateOfBirth',
      label: t('clients.date of birth'),
      value: ({ person }) => person.attributes.dateOfBirth,
      show: ({ person }) => {
        const day = getDateFromModelDateString(person.attributes.dateOfBirth as unknown as string | null)
        return day ? getDateString(day) : '-'
      },
      width: 120,
    },
    {
      name: 'phone',
      label: t('form.phone'),
      value: ({ person }) =>
        person instanceof Client ? person.get('phone') : person.get('phonenumbers.phoneMobile'),
      width: 150,
    },
    {
      name: 'address',
      label: t('general.address'),
      value: ({ person }) =>
        addressLine(person instanceof Client ? person.get('clientAddress') : person.get('homeAddress')),
      width: '15%',
    },
    {
      name: 'remarks',
      label: t('interfaces.remarks'),
      value: remarksOf,
      // Show all remarks, so that the file can be corrected in one go.
      show: (line) => (
        <Box py={6} style={{ whiteSpace: 'normal', overflowWrap: 'anywhere' }}>
          {remarksOf(line)}
        </Box>
      ),
    },
  ]
}

export default Import
