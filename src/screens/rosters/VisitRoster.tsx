import { Button } from '@mantine/core'
import { IconPrinter } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { ApiUrls } from '../../common/ApiUrls'
import { now } from '../../common/clock'
import { getDateString, getDayAfter, getShortTimeString } from '../../common/dates'
import { request } from '../../common/http'
import { wholeNumber } from '../../common/properties'
import type { ScreenProps } from '../../common/screenProps'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import { loadShared } from '../../model/sharedData'
import { Visit } from '../../model/visit/Visit'
import { getTaskAddress, getVisitAddress } from '../../model/visit/visitLines'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import { Empty, Loadable } from '../../ui/Loadable'
import { useLoaded } from '../../ui/useLoaded'
import { makeSheets, type RosterSheet } from './rosterSheets'
import classes from './VisitRoster.module.css'

declare module '../../common/screenProps' {
  interface ScreenProps {
    /** The start of the day; a team and a carer narrow it. */
    visitRoster: { date: number; teamId: string | undefined; nurseId: string | undefined }
  }
}

async function loadSheets(date: number, teamId: number | null, nurseId: number | null) {
  const filters = [teamId !== null && `teamId=${teamId}`, nurseId !== null && `nurseId=${nurseId}`]
  const address = `${ApiUrls.API_V2_REPORT_ROSTER}/${date}/${getDayAfter(date, 1).getTime()}`
  const [{ data }, carers, clients] = await Promise.all([
    request<VisitRecord[]>(`${address}?${filters.filter(Boolean).join('&')}`),
    loadShared('nurseCollection'),
    loadShared('clientCollection'),
    loadShared('serviceCollection'),
  ])
  const visits = data.map((values) => new Visit(values))
  // Who is new since the lists were loaded is on the sheets too.
  await clients.getOrFetchInIds(visits.flatMap((visit) => visit.getClientId() ?? []))
  return makeSheets(visits, carers, { teamId, nurseId })
}

/** The visits of a day on paper, a sheet for each carer. It prints itself once all of it is there. */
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
  return (
    <section className={classes.sheet}>
      <header>
        <h1>{carer.getFullName()}</h1>
        <div>
          {t('rosters.title')} {getDateString(date)}
        </div>
        <div className={classes.note}>
          {vl.settings().get('customerName')} ·{' '}
          {t('rosters.printed', { time: `${getDateString(now())} ${getShortTimeString(now())}` })}
        </div>
      </header>
      <table>
        <thead>
          <tr>
            <th className={classes.time}>{t('rosters.time')}</th>
            <th>{t('rosters.client and address')}</th>
            <th>{t('form.accessToHome')}</th>
            <th className={classes.services}>{t('rosters.services and instructions')}</th>
          </tr>
        </thead>
        <tbody>
          {visits.map((visit) => (
            <VisitLine key={visit.id} visit={visit} carerId={carer.id!} />
          ))}
        </tbody>
      </table>
    </section>
  )
})

/** Why the carer need not go. */
function getAbsence(visit: Visit) {
  if (visit.isCancelled()) return t('rosters.cancelled')
  return visit.isInterrupted() ? t('rosters.client is absent') : null
}

function getName(visit: Visit, client: Client | undefined) {
  if (visit.isTask()) return visit.get('taskType.taskName')
  return client?.getFullName() ?? t('rosters.client of another team')
}

const VisitLine = observer(function VisitLine({ visit, carerId }: { visit: Visit; carerId: number }) {
  const client = vl.clientCollection?.get(visit.getClientId())
  const absence = getAbsence(visit)
  const others = [visit.getCarerId(), ...visit.getAdditionalUsers()].filter((id) => id && id !== carerId)
  const names = others.map((id) => vl.nurseCollection?.get(id)?.getFullName()).filter(Boolean)
  const phones = [client?.get('phone'), client?.get('phone2')].filter(Boolean)
  const instructions = new Map(
    client?.services.map((service) => [service.getServiceId(), service.get('description')]),
  )
  return (
    <tr data-cancelled={absence ? true : undefined}>
      <td className={classes.time}>
        <span>
          {getShortTimeString(visit.getStartTime(), '')}–{getShortTimeString(visit.getEndTime(), '')}
        </span>
        {absence && <strong>{absence}</strong>}
      </td>
      <td>
        <strong>{getName(visit, client)}</strong>
        <div>{visit.isTask() ? getTaskAddress(visit) : getVisitAddress(visit, client)}</div>
        <div>{phones.join(', ')}</div>
        {names.length > 0 && <div>{t('rosters.other carers', { names: names.join(', ') })}</div>}
      </td>
      <td>{client?.getAccessToHome()}</td>
      <td>
        {(visit.get('services') ?? []).map((id) => (
          <div key={id}>
            {[vl.serviceCollection?.get(id)?.getLocalizedName(), instructions.get(id)]
              .filter(Boolean)
              .join(': ')}
          </div>
        ))}
        {visit.getDescription() && <div className={classes.instruction}>{visit.getDescription()}</div>}
      </td>
    </tr>
  )
})

export default VisitRoster
