import { Combobox, useCombobox } from '@mantine/core'
import { IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { holdsWords } from '../../../common/search'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { mayChangeShifts } from '../../../model/work/WorkSlot'
import { useFreshLists } from '../../../ui/useFreshLists'
import type { DayBoard } from '../DayBoard'
import classes from './CarerAddBox.module.css'
import type { DayView } from './DayView'
import { findFirstShift } from './findFirstShift'
import { getTeamColor, TeamDot } from './TeamDot'

/** Adds a row for a carer who isn't on the board, or another team. */
export const CarerAddBox = observer(function CarerAddBox({ view }: { view: DayView }) {
  const { board } = view
  const [typed, setTyped] = useState('')
  const list = useCombobox({ onDropdownClose: () => list.resetSelectedOption() })
  const hasAllTeams =
    board.selectedTeams === 'all' || board.selectedTeams.length >= (vl.teamCollection?.length ?? 0)
  const label = t(hasAllTeams ? 'placeholders.add carer' : 'placeholders.add carer or team')

  function add(value: string) {
    const [kind, id] = value.split('/')
    setTyped('')
    list.closeDropdown()
    if (kind === 'team') {
      board.addTeam(Number(id))
      return
    }
    board.addCarer(Number(id))
    if (mayChangeShifts() && !findFirstShift(board.laneOf(Number(id)))) view.set({ shiftOf: Number(id) })
  }

  return (
    <Combobox store={list} onOptionSubmit={add} position="top-start" width={260}>
      <Combobox.DropdownTarget>
        <label className={classes.box}>
          <IconPlus size={16} aria-hidden />
          <Combobox.EventsTarget>
            <input
              aria-label={label}
              placeholder={label}
              value={typed}
              onChange={(event) => {
                setTyped(event.currentTarget.value)
                list.openDropdown()
                list.updateSelectedOptionIndex()
              }}
              onKeyDown={({ key, nativeEvent }) => {
                if (key !== 'Enter') return
                // Enter takes the first match, as in other lists.
                if (typed && list.getSelectedOptionIndex() < 0) list.selectFirstOption()
                // On-screen keyboards send no `code`, and Mantine then ignores the key.
                if (!nativeEvent.code) list.clickSelectedOption()
              }}
              onFocus={() => list.openDropdown()}
              onClick={() => list.openDropdown()}
              onBlur={() => {
                list.closeDropdown()
                setTyped('')
              }}
            />
          </Combobox.EventsTarget>
        </label>
      </Combobox.DropdownTarget>
      <Combobox.Dropdown>
        {list.dropdownOpened && <Additions view={view} typed={typed} label={label} />}
      </Combobox.Dropdown>
    </Combobox>
  )
})

const carerList = ['nurseCollection'] as const

interface AdditionsProps {
  view: DayView
  typed: string
  label: string
}

const Additions = observer(function Additions({ view, typed, label }: AdditionsProps) {
  // A carer whom a colleague has added this morning may be needed now.
  useFreshLists(carerList)
  const { carers, teams } = findAdditions(view.board, typed)
  if (!carers.length && !teams.length)
    return (
      <Combobox.Empty role="status">
        {t('selectpicker.no results found for').replace('{0}', () => `"${typed}"`)}
      </Combobox.Empty>
    )
  return (
    <Combobox.Options mah={280} className={classes.options} aria-label={label}>
      {carers.map((carer) => (
        <Combobox.Option key={carer.id} value={`carer/${carer.id}`} className={classes.option}>
          <TeamDot color={getTeamColor(carer, 'all')} />
          {vl.nurseCollection!.getDistinctName(carer)}
        </Combobox.Option>
      ))}
      {carers.length > 0 && teams.length > 0 && <hr />}
      {teams.map((team) => (
        <Combobox.Option key={`team${team.id}`} value={`team/${team.id}`} className={classes.option}>
          <TeamDot color={team.getColor()} />
          <strong>{team.getName()}</strong>
        </Combobox.Option>
      ))}
    </Combobox.Options>
  )
})

/** What can be added to the board by hand: carers without a row, and teams that aren't shown. */
function findAdditions({ lanes, selectedTeams }: DayBoard, typed: string) {
  const matches = holdsWords(typed)
  const shown = new Set(lanes.map(({ carerId }) => carerId))
  const carers = vl.nurseCollection?.filter(
    (carer) => carer.isEnabled() && !shown.has(carer.id!) && matches(carer.getFullName()),
  )
  const teams = vl.teamCollection?.filter(
    (team) => selectedTeams !== 'all' && !selectedTeams.includes(team.id!) && matches(team.getName()),
  )
  return { carers: carers ?? [], teams: teams ?? [] }
}
