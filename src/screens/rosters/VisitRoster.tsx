import { Button } from '@mantine/core'
import { IconPrinter } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { ApiUrls } from '../../common/ApiUrls'
import { now } from '../../common/clock'
import {
  compareDays,
  getDateShortTimeString,
  getDateString,
  getDayAfter,
  getModelDateString,
  getShortDateString,
  getShortTimeString,
  onCompanyClock,
} from '../../common/dates'
import { requestList } from '../../common/http'
import { wholeNumber } from '../../common/properties'
import type { ScreenProps } from '../../common/screenProps'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import { loadShared, loadSharedAnew } from '../../model/sharedData'
import { EVisitStatusCancelled } from '../../model/visit/constants'
import type { Visit } from '../../model/visit/Visit'
import { getTaskAddress, getVisitAddress } from '../../model/visit/visitLines'
import type { RosterVisitRecord } from '../../model/visit/VisitRecord'
import { Empty, Loadable } from '../../ui/Loadable'
import { useLoaded } from '../../ui/useLoaded'
import { getTimes, isAway, makeSheets, type RosterSheet } from './rosterSheets'
import classes from './VisitRoster.module.css'

declare module '../../common/screenProps' {
  interface ScreenProps {
    /** `date` is the start of the day. A team or a carer narrows down the visits. */
    visitRoster: { date: number; teamId: string | undefined; nurseId: string | undefined }
  }
}

async function loadSheets(date: number, teamId: number | null, nurseId: number | null) {
  const filters = [teamId !== null && `teamId=${teamId}`, nurseId !== null && `nurseId=${nurseId}`]
  const days = [getModelDateString(date), getModelDateString(getDayAfter(date, 1))]
  const address = `${ApiUrls.API_V2_REPORT_ROSTER}/${days.join('/')}`
  const [visits, carers] = await Promise.all([
    requestList<RosterVisitRecord>(`${address}?${filters.filter(Boolean).join('&')}`),
    loadShared('nurseCollection'),
    loadShared('serviceCollection'),
    // Paper doesn't update, so door codes and absences must be current.
    loadSharedAnew('clientCollection'),
  ])
  return makeSheets(visits, carers)
}

/** The visits of a day on paper, with a sheet for each carer. It prints itself once it has loaded. */
const VisitRoster = observer(function VisitRoster({ date, teamId, nurseId }: ScreenProps['visitRoster']) {
  const [team, carer] = [wholeNumber(teamId), wholeNumber(nurseId)]
  const sheets = useLoaded([date, team, carer].join('/'), () => loadSheets(date, team, carer))
  return (
    <div className={classes.page}>
      <Loadable
        of={sheets}
        isEmpty={(loaded) => !loaded.length}
        empty={<Empty>{t('rosters.nobody has visits')}</Empty>}
      >
        {(loaded) => <Sheets sheets={loaded} date={date} />}
      </Loadable>
    </div>
  )
})

const Sheets = observer(function Sheets({ sheets, date }: { sheets: RosterSheet[]; date: number }) {
  useEffect(() => window.print(), [])
  return (
    <>
      <div className={`${classes.tools} doNotPrint`}>
        <Button leftSection={<IconPrinter size={18} />} onClick={() => window.print()}>
          {t('functions.print')}
        </Button>
      </div>
      {sheets.map((sheet) => (
        <Sheet key={sheet.carer.id} {...sheet} date={date} />
      ))}
    </>
  )
})

const Sheet = observer(function Sheet({ carer, visits, date }: RosterSheet & { date: number }) {
  const printed = onCompanyClock(now())
  return (
    <section className={classes.sheet}>
      <table>
        <colgroup>
          <col className={classes.time} />
          <col />
          <col />
          <col className={classes.services} />
        </colgroup>
        <thead>
          {/* Repeated on every page of a long sheet. */}
          <tr>
            <td colSpan={4}>
              <header>
                <h1>{vl.nurseCollection?.getDistinctName(carer)}</h1>
                <div>
                  {t('rosters.title')} {getDateString(date)}
                </div>
                <div className={classes.note}>
                  {vl.settings().get('customerName')} ·{' '}
                  {t('rosters.printed', { time: getDateShortTimeString(printed) })}
                </div>
              </header>
            </td>
          </tr>
          <tr>
            <th>{t('rosters.time')}</th>
            <th>{t('rosters.client and address')}</th>
            <th>{t('form.accessToHome')}</th>
            <th>{t('rosters.services and instructions')}</th>
          </tr>
        </thead>
        <tbody>
          {visits.map((visit) => (
            <VisitLine key={visit.id} visit={visit} carerId={carer.id!} date={date} />
          ))}
        </tbody>
      </table>
    </section>
  )
})

/** Why the carer doesn't need to go there. */
function getAbsence(visit: Visit, carerId: number, client: Client | undefined) {
  if (visit.getStatus(carerId) === EVisitStatusCancelled) return t('rosters.cancelled')
  return client && isAway(client, visit) ? t('rosters.client is absent') : null
}

function getName(visit: Visit, client: Client | undefined) {
  if (visit.isTask()) return visit.get('taskType.taskName')
  return client?.getFullName() ?? t('rosters.client of another team')
}

/** Each service with an instruction for this client gets its own line. The others share one. */
function getServiceLines(visit: Visit, client: Client | undefined) {
  const services = (visit.get('services') ?? []).map((id) => ({
    name: vl.serviceCollection?.get(id)?.getLocalizedName() ?? '',
    instruction: client?.services.find((service) => service.getServiceId() === id)?.get('description'),
  }))
  const plain = services.filter(({ instruction }) => !instruction).map(({ name }) => name)
  const instructed = services.filter(({ instruction }) => instruction)
  return [
    ...instructed.map(({ name, instruction }) => `${name}: ${instruction}`),
    ...(plain.length ? [plain.join(', ')] : []),
  ]
}

interface VisitLineProps {
  visit: Visit
  carerId: number
  /** The day of the sheet. Night visits may begin after midnight. */
  date: number
}

const VisitLine = observer(function VisitLine({ visit, carerId, date }: VisitLineProps) {
  const client = vl.clientCollection?.get(visit.getClientId())
  const absence = getAbsence(visit, carerId, client)
  const others = [visit.getCarerId(), ...visit.getAdditionalUsers()].filter((id) => id && id !== carerId)
  const names = others.map((id) => vl.nurseCollection?.get(id)?.getFullName()).filter(Boolean)
  const phones = [client?.get('phone'), client?.get('phone2')].filter(Boolean)
  const isAtHome = !visit.get('taskType.visitPlannedLocation')
  const [start, end] = getTimes(visit)
  return (
    <tr data-cancelled={absence ? true : undefined}>
      <td className={classes.times}>
        {!compareDays(start, date) && <strong>{getShortDateString(start)}</strong>}
        <span>
          {getShortTimeString(start)}–{getShortTimeString(end)}
        </span>
        {absence && <strong>{absence}</strong>}
      </td>
      <td>
        <strong>{getName(visit, client)}</strong>
        <div>{visit.isTask() ? getTaskAddress(visit) : getVisitAddress(visit, client)}</div>
        <div>{phones.join(', ')}</div>
        {names.length > 0 && <div>{t('rosters.other carers', { names: names.join(', ') })}</div>}
      </td>
      <td>{isAtHome && client?.getAccessToHome()}</td>
      <td>
        {getServiceLines(visit, client).map((line) => (
          <div key={line}>{line}</div>
        ))}
        {visit.getDescription() && <div className={classes.instruction}>{visit.getDescription()}</div>}
      </td>
    </tr>
  )
})

export default VisitRoster
