import { Button, Paper, Text, Title } from '@mantine/core'
import { IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { hasReason } from '../../common/errors'
import { vent } from '../../common/events'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import type { PeopleCollection, Person } from '../../model/PeopleCollection'
import { loadShared } from '../../model/sharedData'
import { makeTeam, type Team } from '../../model/team/Team'
import type { TeamRecord } from '../../model/team/TeamRecord'
import type { Nurse } from '../../model/user/Nurse'
import { Dialog } from '../../ui/dialog'
import { Form } from '../../ui/form'
import { Fields, type Field } from '../../ui/form/editor'
import { Empty } from '../../ui/Loadable'
import { DataTable, toolsColumn, type Column } from '../../ui/table'
import { showError } from '../../ui/toasts'
import { useFreshLists } from '../../ui/useFreshLists'
import { useShared } from '../../ui/useShared'
import { TeamDots } from './cells'
import classes from './people.module.css'

const teams = ['teamCollection'] as const

declare module '../../common/screenProps' {
  interface ScreenProps {
    teamEdit: NoProps
  }
}

declare module '../../common/events' {
  interface Events {
    /** A team was added, changed or deleted. */
    teamsSaved: []
  }
}

/** Clients and carers hold their teams too, and the team chosen in the menu may be gone. */
function tellOthers() {
  vl.clientCollection?.markFetchingRequired()
  vl.nurseCollection?.markFetchingRequired()
  vl.teamCollection?.markFetchingRequired()
  vent.fire('teamsSaved')
}

/** Reloads the teams for other screens, the menu among them. */
function refresh() {
  loadShared('teamCollection').catch(() => showError(t('visits.connection error')))
}

interface TeamDialogProps {
  team: Team
  onClose: () => void
}

const DeleteDialog = observer(function DeleteDialog({ team, onClose }: TeamDialogProps) {
  const [isNeeded, setNeeded] = useState(false)
  async function remove() {
    try {
      await team.destroy({ wait: true })
    } catch (error) {
      if (!hasReason(error, 2004)) throw error
      setNeeded(true)
      return false
    }
    tellOthers()
    return true
  }
  return (
    <Dialog
      title={t('people.team.delete question', { name: team.getName() })}
      action={t('functions.delete')}
      isDangerous
      failure={isNeeded && t('people.team.last of somebody')}
      isActionDisabled={isNeeded}
      onAction={remove}
      onClose={onClose}
    >
      <Text>{t('people.team.delete text')}</Text>
    </Dialog>
  )
})

/** The organisation's teams. Each is saved and deleted separately. */
const TeamEdit = observer(function TeamEdit() {
  const lists = useShared('teamCollection', 'clientCollection', 'nurseCollection')
  useFreshLists(teams)
  const [edited, setEdited] = useState<Team | null>(null)
  useEffect(() => vent.on('teamsSaved', refresh), [])
  const [deleted, setDeleted] = useState<Team | null>(null)
  const add = (
    <Button leftSection={<IconPlus size={18} />} onClick={() => setEdited(makeTeam())}>
      {t('people.team.add')}
    </Button>
  )
  const columns: Column<Team>[] = [
    {
      name: 'name',
      label: t('people.team.name'),
      value: (team) => team.getName(),
      show: (team) => <TeamDots teams={[team.id!]} />,
      width: '30%',
    },
    { name: 'description', label: t('people.team.description'), value: (team) => team.get('description') },
    {
      name: 'clients',
      label: t('people.clients'),
      value: (team) => team.getClientCollection().filter((client) => !client.hasServiceEnded()).length,
      isNumber: true,
      width: 110,
    },
    {
      name: 'carers',
      label: t('people.carers'),
      value: (team) => team.getNurseCollection().filter((carer) => carer.isEnabled()).length,
      isNumber: true,
      width: 110,
    },
    toolsColumn<Team>({ nameOf: (team) => team.getName(), onDelete: setDeleted }),
  ]
  return (
    <div className={classes.page}>
      <Paper>
        <div className={classes.head}>
          <Title order={1} size="h2" className={classes.title}>
            {t('nav.teams')}
          </Title>
          {add}
        </div>
        <DataTable
          of={{ ...lists, data: lists.data && [...lists.data[0]] }}
          columns={columns}
          keyOf={(team) => team.id!}
          order={{ column: 'name', isDescending: false }}
          onRowClick={setEdited}
          empty={<Empty>{t('people.team.none')}</Empty>}
        />
      </Paper>
      {deleted && <DeleteDialog team={deleted} onClose={() => setDeleted(null)} />}
      {edited && <TeamDialog team={edited} onClose={() => setEdited(null)} />}
    </div>
  )
})

const toHex = (color: number | null) => `#${(color ?? 0).toString(16).padStart(6, '0')}`

const TeamDialog = observer(function TeamDialog({ team, onClose }: { team: Team; onClose: () => void }) {
  const [form] = useState(() => new Form(team))
  const optionsOf = <M extends Person>(people: PeopleCollection<M> | null, hasLeft: (one: M) => boolean) =>
    people?.map((one) => ({ id: one.id!, name: people.getDistinctName(one), isRemoved: hasLeft(one) })) ?? []
  const fields: Field<TeamRecord>[] = [
    { kind: 'text', path: 'teamName', label: t('people.team.name') },
    {
      kind: 'own',
      path: 'uicolor',
      label: t('people.team.color'),
      show: (color) => toHex(color as number),
      draw: () => (
        <input
          type="color"
          className={classes.color}
          aria-label={t('people.team.color')}
          value={toHex(form.get('uicolor'))}
          onChange={({ currentTarget }) =>
            form.set('uicolor', Number.parseInt(currentTarget.value.slice(1), 16))
          }
        />
      ),
    },
    { kind: 'text', path: 'description', label: t('people.team.description'), isWide: true },
    {
      kind: 'several',
      path: 'usersInTeam',
      label: t('people.carers'),
      isWide: true,
      options: optionsOf(vl.nurseCollection, (carer: Nurse) => !carer.isEnabled()),
    },
    {
      kind: 'several',
      path: 'clientsForTeam',
      label: t('people.clients'),
      isWide: true,
      options: optionsOf(vl.clientCollection, (client: Client) => client.hasServiceEnded()),
    },
  ]
  return (
    <Dialog
      title={team.isNew() ? t('people.team.add') : t('people.team.edit')}
      form={form}
      action={t('functions.save')}
      size={720}
      onAction={async () => {
        const isNew = team.isNew()
        if (!(await form.save())) return false
        if (isNew) vl.teamCollection?.add(team)
        tellOthers()
        return true
      }}
      onClose={onClose}
    >
      <Fields form={form} fields={fields} />
    </Dialog>
  )
})

export default TeamEdit
