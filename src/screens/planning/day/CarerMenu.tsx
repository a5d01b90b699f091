import { Menu, Text } from '@mantine/core'
import { IconAlertTriangleFilled } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useRef, type ReactNode } from 'react'
import { TIME_MINUTE } from '../../../common/constants'
import {
  getDateString,
  getModelDateString,
  getShortDateShortTimeString,
  getShortTimeStringFromTimestamp,
} from '../../../common/dates'
import { getTravelTimeMin, toDistanceString } from '../../../common/distances'
import { t, tKey } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { Interruption } from '../../../model/interruption/Interruption'
import { mayChangeShifts } from '../../../model/work/WorkSlot'
import { PersonAvatar } from '../../../ui/PersonAvatar'
import { openInterruptionEditor } from '../../schedule'
import { getScheduledWork, getTravelDistance, getVisitsWithBadLocation, getWorkAmount } from '../faceTime'
import type { Board } from '../Board'
import type { Lane } from '../Lane'
import { getTeamColor, TeamDot } from './TeamDot'
import { askToRelease } from './askToRelease'
import classes from './CarerMenu.module.css'
import type { DayView } from './DayView'
import { findFirstShift } from './findFirstShift'
import { getAbsenceStart } from './getAbsenceStart'

const getMomentText = (time: number | null) => (time === null ? '' : getShortDateShortTimeString(time))

interface CarerMenuProps {
  lane: Lane
  view: DayView
}

/** The menu of a carer's row: what can be done with the day, and its figures. */
export const CarerMenu = observer(function CarerMenu({ lane, view }: CarerMenuProps) {
  const { carer } = lane
  const { board } = view
  const place = useRef<HTMLSpanElement>(null)
  if (!carer) return null
  const roster = `visitroster/${board.startDate.getTime()}/all/${carer.id}`
  const shift = findFirstShift(lane)
  function close() {
    view.set({ menuOf: null })
    // Back to the button that opened the menu.
    ;(place.current!.previousElementSibling as HTMLElement).focus()
  }
  return (
    <Menu opened onChange={close} position="bottom-start" withArrow={false} offset={1} width={300}>
      <Menu.Target>
        <span ref={place} className={classes.anchor} aria-hidden />
      </Menu.Target>
      <Menu.Dropdown>
        {mayChangeShifts() && (
          <Menu.Item onClick={() => view.set({ shiftOf: lane.carerId })}>
            {t(shift ? 'nurses.actions.edit workshift' : 'nurses.actions.add workshift')}
          </Menu.Item>
        )}
        <Menu.Item onClick={() => void askToRelease(lane)}>{t('visits.release all visits')}</Menu.Item>
        <Menu.Item onClick={() => addAbsence(lane, board)}>{t('nurses.actions.add absence')}</Menu.Item>
        {vl.router?.hasScreen(roster) && (
          <Menu.Item component="a" href={`#${roster}`} target="_blank">
            {t('visits.print visit roster')}
          </Menu.Item>
        )}
        <Menu.Divider />
        <Menu.Item
          component="a"
          href={`#people/carers/${carer.id}`}
          leftSection={
            <PersonAvatar kind="nurses" person={{ ...carer.attributes, id: carer.id }} size={32} />
          }
          rightSection={<TeamDot color={getTeamColor(carer, board.selectedTeams)} />}
        >
          {vl.nurseCollection?.getDistinctName(carer)}
        </Menu.Item>
        <Menu.Item
          component="a"
          href={`#people/carers/${carer.id}/calendar?date=${getModelDateString(board.startDate)}`}
        >
          {t('nurses.actions.show calendar')}
        </Menu.Item>
        <Menu.Divider />
        <DayFigures lane={lane} />
      </Menu.Dropdown>
    </Menu>
  )
})

function addAbsence(lane: Lane, board: Board) {
  const { carer, carerId } = lane
  openInterruptionEditor({
    nurse: carer,
    interruption: { startTime: getAbsenceStart(lane) },
    onSaved: (saved) => {
      board.addAbsence(new Interruption({ ...saved.toJSON(), nurseId: carerId }, { nurseId: carerId }))
      // Saving the absence may have released visits.
      board.visits.restartChangePoll()
    },
  })
}

const time = (ms: number) => getShortTimeStringFromTimestamp(ms, true)

const DayFigures = observer(function DayFigures({ lane }: { lane: Lane }) {
  const { carer, visits, workingSpans, absences, board } = lane
  const distance = getTravelDistance(visits)
  const unknown = getVisitsWithBadLocation(visits)
  return (
    <>
      <Menu.Item component="div" closeMenuOnClick={false} className={classes.figures}>
        <dl>
          <Line label={t('visits.date')}>{getDateString(board.startDate)}</Line>
          <Line label={t('visits.carer scheduled work amount')}>
            {time(getScheduledWork(visits, board.startDate))}
          </Line>
          <Line label={t('visits.carer total work hours')}>
            {time(getWorkAmount(workingSpans, board.startDate))}
          </Line>
          <Line label={t('visits.carer total travel distance')}>{toDistanceString(distance)}</Line>
          <Line label={t('visits.carer total travel time')}>
            {time(getTravelTimeMin(distance, 0, 0, carer) * TIME_MINUTE)}
          </Line>
          <Line label={t('nurses.travel methods.travelMethod')}>
            {tKey(`nurses.travel methods.${carer?.getTravelMethod() ?? 'UNSPECIFIED'}`)}
          </Line>
          <Line label={t('nurses.service.start location')}>{carer?.getStartAddressName() || '-'}</Line>
        </dl>
        {absences.length > 0 && (
          <Notice title={t('interruptions.interruptions')}>
            {absences.map((absence) => (
              <div key={absence.id}>
                {absence.getDescription()} ({getMomentText(absence.getStartTime())} -{' '}
                {getMomentText(absence.getEndTime())})
              </div>
            ))}
          </Notice>
        )}
        {unknown.length > 0 && <Notice title={t('clients.clients with no location defined')} />}
      </Menu.Item>
      {unknown.map((visit) => (
        <Menu.Item key={visit.id} component="a" href={`#people/clients/${visit.getClientId()}`}>
          {vl.clientCollection?.get(visit.getClientId())?.getFullName()}
        </Menu.Item>
      ))}
    </>
  )
})

const Line = ({ label, children }: { label: string; children: ReactNode }) => (
  <>
    <dt>{label}</dt>
    <dd>{children}</dd>
  </>
)

const Notice = ({ title, children }: { title: string; children?: ReactNode }) => (
  <div className={classes.notice}>
    <IconAlertTriangleFilled size={16} />
    <div>
      <Text fz="inherit" fw={650}>
        {title}
      </Text>
      {children}
    </div>
  </div>
)
