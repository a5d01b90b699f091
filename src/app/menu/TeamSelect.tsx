import { ColorSwatch, Select } from '@mantine/core'
import { IconCheck } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { getTeamChoices } from '../../model/team/teamLimits'
import { activeMenu } from './activeMenu'
import { allTeams, getSelectedTeam, selectTeam, startTeamSelector } from './teamSelector'
import classes from './TeamSelect.module.css'

const Dot = ({ team }: { team: string | undefined }) => {
  const color = vl.teamCollection?.get(team)?.getColor()
  return color && <ColorSwatch color={color} size={12} withShadow={false} />
}

/** Chooses the team whose data the office screens show. */
export const TeamSelect = observer(function TeamSelect() {
  useEffect(startTeamSelector, [])
  const selected = getSelectedTeam()
  const { teams, hasAll } = getTeamChoices()
  // A report has its own choice of team, for its bill or list.
  if (!selected || !teams.length || activeMenu.item === '#menu_reports') return null
  return (
    <Select
      id="globalTeamSelect"
      aria-label={t('nav.teams')}
      title={vl.teamCollection?.get(selected)?.getName()}
      w={230}
      miw={100}
      size="xs"
      classNames={{ option: classes.option }}
      data={[
        ...(hasAll ? [{ value: allTeams, label: t('teams.all teams') }] : []),
        ...teams.map((team) => ({ value: String(team.id), label: team.getName() })),
      ]}
      value={selected}
      onChange={(team) => team && selectTeam(team)}
      leftSection={selected === allTeams ? undefined : <Dot team={selected} />}
      renderOption={({ option, checked }) => (
        <>
          <Dot team={option.value} />
          <span className={classes.name}>{option.label}</span>
          {checked && <IconCheck size={16} aria-hidden />}
        </>
      )}
    />
  )
})
