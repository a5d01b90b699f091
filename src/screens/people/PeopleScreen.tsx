import { Button, Paper, Switch, Tabs } from '@mantine/core'
import { IconPlus, IconUsers } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useDeferredValue, useState } from 'react'
import { now } from '../../common/clock'
import { getDateString } from '../../common/dates'
import { reqres } from '../../common/events'
import { hashHistory } from '../../common/navigation/HashHistory'
import { isAdministrator } from '../../common/signedIn'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Model } from '../../model/Model'
import { Empty } from '../../ui/Loadable'
import { PageTitle } from '../../ui/PageTitle'
import { SheetHead } from '../../ui/PrintHead'
import { SearchField } from '../../ui/SearchField'
import { DataTable } from '../../ui/table'
import { TabRow } from '../../ui/TabRow'
import type { Loaded } from '../../ui/useLoaded'
import { useFreshLists } from '../../ui/useFreshLists'
import { useShared } from '../../ui/useShared'
import { AddUser } from './AddUser'
import { carerList, clientList, userList, type PeopleList } from './lists'
import classes from './people.module.css'

declare module '../../common/screenProps' {
  interface ScreenProps {
    people: { activeTab: string }
  }
}

const people = ['clientCollection', 'nurseCollection', 'userCollection', 'teamCollection'] as const

/** The place to find clients, carers and office users. */
const PeopleScreen = observer(function PeopleScreen({ activeTab }: { activeTab: string }) {
  const lists = useShared('clientCollection', 'nurseCollection', 'teamCollection')
  const users = useShared('userCollection')
  const [shown, setShown] = useState(activeTab)
  const [search, setSearch] = useState('')
  // Show typed letters at once; the rows can follow.
  const sought = useDeferredValue(search)
  const [withFormer, setWithFormer] = useState(false)
  useFreshLists(people)

  const tabs: PeopleList<any>[] = [clientList(), carerList(), ...(isAdministrator() ? [userList()] : [])]
  const active = tabs.find(({ name }) => name === shown) ?? tabs[0]!
  const team = reqres.request('menu:selectedTeam') ?? 'all'
  const rowsOf = (tab: PeopleList<any>, isAll = false): Model<any>[] | undefined =>
    (tab.name === 'users' ? users : lists).data &&
    tab.rows().filter((row) => tab.isInTeam(row, team) && (isAll || !tab.isFormer(row)))
  const loaded: Loaded<unknown> = active.name === 'users' ? users : lists

  const part = [vl.teamCollection?.get(team)?.getName(), sought.trim() && `"${sought.trim()}"`]

  function open(name: string) {
    setShown(name)
    hashHistory.navigate(`people/${name}`, { replace: true })
  }

  return (
    <div className={classes.page}>
      <PageTitle>{t('nav.people')}</PageTitle>
      <SheetHead name={active.label} title={[...part, getDateString(now())].filter(Boolean).join(' · ')} />
      <Paper>
        <Tabs value={active.name} onChange={(name) => name && open(name)}>
          <div className={`${classes.head} doNotPrint`}>
            <TabRow value={active.name} className={classes.tabs}>
              {tabs.map((tab) => (
                <Tabs.Tab key={tab.name} value={tab.name}>
                  {tab.label} <span className={classes.count}>{rowsOf(tab)?.length}</span>
                </Tabs.Tab>
              ))}
            </TabRow>
            <Button
              component="a"
              href="#people/teams"
              variant="default"
              leftSection={<IconUsers size={18} />}
            >
              {t('nav.teams')}
            </Button>
            {active.name === 'users' ? (
              <AddUser />
            ) : (
              <Button component="a" href={active.add.to} leftSection={<IconPlus size={18} />}>
                {active.add.label}
              </Button>
            )}
          </div>
          <div className={`${classes.tools} doNotPrint`}>
            <SearchField
              autoFocus
              className={classes.search}
              label={t('people.find by')}
              value={search}
              onChange={setSearch}
            />
            <Switch
              label={active.showFormer}
              checked={withFormer}
              onChange={(event) => setWithFormer(event.currentTarget.checked)}
            />
          </div>
          <DataTable
            key={active.name}
            of={{ ...loaded, data: rowsOf(active, withFormer) }}
            columns={active.columns}
            keyOf={(row) => row.id!}
            search={sought}
            order={{ column: 'name', isDescending: false }}
            linkOf={active.address}
            empty={<Empty>{active.empty}</Empty>}
          />
        </Tabs>
      </Paper>
    </div>
  )
})

export default PeopleScreen
