import { Anchor, Breadcrumbs, Button, Paper, Tabs, Title } from '@mantine/core'
import { IconChevronRight, IconPencil } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, type ComponentType } from 'react'
import { hasReason } from '../../common/errors'
import type { parseQueryString } from '../../common/navigation/patterns'
import type { ScreenProps } from '../../common/screenProps'
import { t, type TextKey } from '../../common/texts'
import { vl } from '../../common/vl'
import { Nurse } from '../../model/user/Nurse'
import { Loadable } from '../../ui/Loadable'
import { PersonAvatar } from '../../ui/PersonAvatar'
import { TabRow } from '../../ui/TabRow'
import { showError } from '../../ui/toasts'
import { useLoaded } from '../../ui/useLoaded'
import { useShared } from '../../ui/useShared'
import { CarerFeedTab } from '../feed'
import { ScheduleCalendar } from '../schedule'
import classes from './carerPage.module.css'
import { PlannedWorkingTime } from './PlannedWorkingTime'
import { ReportedShifts } from './ReportedShifts'

type Query = ReturnType<typeof parseQueryString>

declare module '../../common/screenProps' {
  interface ScreenProps {
    nursePage: { id: string; view: string; queryParams: Query | undefined }
  }
}

interface Tab {
  /** Its name in the address, such as "schedule" in "people/carers/7/schedule". */
  key: string
  label: TextKey
  view: ComponentType<{ carer: Nurse; queryParams?: Query }>
}

const tabs: Tab[] = [
  { key: 'feed', label: 'clients.tabs.feed', view: CarerFeedTab },
  { key: 'schedule', label: 'people.page.working time', view: PlannedWorkingTime },
  { key: 'calendar', label: 'clients.tabs.calendar', view: ScheduleCalendar },
  { key: 'increment', label: 'people.page.reported shifts', view: ReportedShifts },
]

/** Null if there is no such carer. */
async function loadCarer(id: number) {
  if (Number.isNaN(id)) return null
  try {
    return await new Nurse({ id }).fetch()
  } catch (error) {
    if (hasReason(error, 2005)) return null
    throw error
  }
}

const NursePage = observer(function NursePage({ id, view, queryParams }: ScreenProps['nursePage']) {
  const carer = useLoaded(id, () => loadCarer(Number.parseInt(id, 10)))
  const isUnknown = carer.data === null
  useEffect(() => {
    if (!isUnknown) return
    // Opening the home page closes all toasts, so show this one afterwards.
    void vl.router?.navigate('#', { trigger: true, replace: true }).then(() => showError(t('errors.2005')))
  }, [isUnknown])
  const shown = tabs.find(({ key }) => key === view) ?? tabs[0]!
  return (
    <Loadable of={carer}>
      {(record) =>
        record && (
          <div className={classes.page} data-full-height={shown.key === 'calendar' || undefined}>
            <Breadcrumbs separator={<IconChevronRight size={16} />} className={`${classes.trail} doNotPrint`}>
              <Anchor href="#people">{t('nav.people')}</Anchor>
              <Anchor href="#people/carers">{t('people.carers')}</Anchor>
              <span aria-current="page">{vl.nurseCollection?.getDistinctName(record)}</span>
            </Breadcrumbs>
            <Head carer={record} />
            <Paper className={classes.work}>
              <Tabs
                value={shown.key}
                onChange={(key) => void vl.router?.navigate(`people/carers/${id}/${key}`, { trigger: true })}
              >
                <TabRow value={shown.key} className={`${classes.tabs} doNotPrint`}>
                  {tabs.map(({ key, label }) => (
                    <Tabs.Tab key={key} value={key}>
                      {t(label)}
                    </Tabs.Tab>
                  ))}
                </TabRow>
                <shown.view carer={record} queryParams={queryParams} />
              </Tabs>
            </Paper>
          </div>
        )
      }
    </Loadable>
  )
})

/** The carer's name, picture and contact details. */
const Head = observer(function Head({ carer }: { carer: Nurse }) {
  useShared('teamCollection', 'nurseCollection')
  const email = carer.get('email')
  return (
    <Paper component="header" className={classes.head}>
      <PersonAvatar kind="nurses" person={carer.attributes} size={64} />
      <div className={classes.who}>
        <Title order={1} size="h2">
          {vl.nurseCollection?.getDistinctName(carer)}
        </Title>
        <div className={classes.facts}>
          {carer.getPhones().map((phone) => (
            <Anchor key={phone} href={`tel:${phone}`}>
              {phone}
            </Anchor>
          ))}
          {email && <Anchor href={`mailto:${email}`}>{email}</Anchor>}
          {carer.getTeamsForNurse().map((id) => {
            const team = vl.teamCollection?.get(id)
            return (
              team && (
                <span key={id} className={classes.team}>
                  <span className={classes.dot} style={{ background: team.getColor() }} />
                  {team.getName()}
                </span>
              )
            )
          })}
          {!carer.isEnabled() && <strong>{t('people.page.archived')}</strong>}
        </div>
      </div>
      <Button
        component="a"
        href={`#people/carers/${carer.id}/view`}
        variant="default"
        leftSection={<IconPencil size={18} />}
        className="doNotPrint"
      >
        {t('functions.edit')}
      </Button>
    </Paper>
  )
})

export default NursePage
