import { Anchor, Breadcrumbs, Select, Tabs } from '@mantine/core'
import { IconChevronRight } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { getDateString } from '../../common/dates'
import { dirtyState } from '../../common/dirty'
import { mayLeave } from '../../common/navigation/leaving'
import type { parseQueryString } from '../../common/navigation/patterns'
import type { ScreenProps } from '../../common/screenProps'
import { userRoleContact } from '../../common/signedIn'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { AuditTrigger } from '../../model/audit/AuditTrigger'
import type { Client } from '../../model/client/Client'
import { Loadable } from '../../ui/Loadable'
import { SheetFoot } from '../../ui/SheetFoot'
import { TabRow } from '../../ui/TabRow'
import { showError } from '../../ui/toasts'
import { ClientViewCompact } from './card/ClientViewCompact'
import { ClientViewCompactServices } from './card/ClientViewCompactServices'
import classes from './ClientPage.module.css'
import { clientPageTabs, getClientTab, type TabOptions } from './tabs'
import { useClient } from './useClient'

declare module '../../common/screenProps' {
  interface ScreenProps {
    clientPage: {
      id: string
      view: string
      visitId: string | undefined
      startDate: string | undefined
      endDate: string | undefined
      serviceId: string | undefined
      queryParams: ReturnType<typeof parseQueryString> | undefined
    }
  }
}

/** The diary tab has the client's plain address. */
const getAddress = (id: number | string, tab: string) =>
  `people/clients/${id}${tab === 'feed' ? '' : `/${tab}`}`

/** Everything about one client: a summary on the left, and tabs beside it. */
const ClientPage = observer(function ClientPage({ id, view, ...options }: ScreenProps['clientPage']) {
  const client = useClient(id)
  const isUnknown = client.data === null
  useEffect(() => {
    if (!isUnknown) return
    // Opening the home page closes all toasts, so show this one afterwards.
    void vl.router?.navigate('#', { trigger: true, replace: true }).then(() => {
      if (!userRoleContact()) showError(t('clients.not found', { id }))
      // Contacts without any clients read it on their home page.
      else if (vl.clientCollection?.length) showError(t('contacts.no longer a contact'))
    })
  }, [isUnknown, id])
  return (
    <Loadable of={client} failure={t(client.data ? 'clients.may be old' : 'clients.could not open')}>
      {(record) => record && <ClientTabs client={record} view={view} options={options} />}
    </Loadable>
  )
})

interface ClientTabsProps {
  client: Client
  view: string
  options: TabOptions
}

const ClientTabs = observer(function ClientTabs({ client, ...opened }: ClientTabsProps) {
  const [{ view, options }, show] = useState(opened)
  const tab = getClientTab(view)
  const clientId = client.id!
  useEffect(() => AuditTrigger.triggerClientRead(clientId, AuditTrigger.CATEGORY_ALL), [clientId, tab])

  async function open(key: string) {
    if (key === view || !(await mayLeave())) return
    dirtyState.drop()
    void vl.router?.navigateTab(getAddress(clientId, key))
    show({ view: key, options: {} })
  }

  const besidePrint = tab.isPrintedAlone ? 'doNotPrint' : ''
  const dateOfBirth = client.get('dateOfBirth')
  return (
    <div className={classes.page} data-full-height={tab.card === 'palette' || undefined}>
      <SheetFoot of={[client.getFullName(), dateOfBirth ? getDateString(dateOfBirth) : null, tab.label()]} />
      {userRoleContact() ? <ClientSelect client={client} view={view} /> : <Trail client={client} />}
      <div className={classes.columns}>
        <aside className={`${classes.card} ${besidePrint}`}>
          {tab.card === 'palette' && !userRoleContact() ? (
            <ClientViewCompactServices client={client} />
          ) : (
            <ClientViewCompact client={client} besideAdministration={tab.card === 'administration'} />
          )}
        </aside>
        <Tabs
          className={classes.work}
          value={tab.key === view ? view : null}
          onChange={(key) => key && void open(key)}
        >
          <TabRow value={view} className={`${classes.tabs} ${besidePrint}`}>
            {clientPageTabs
              .filter(({ isShown }) => isShown?.() ?? true)
              .map(({ key, label }) => (
                <Tabs.Tab key={key} value={key}>
                  {label()}
                </Tabs.Tab>
              ))}
          </TabRow>
          <tab.view key={tab.key} client={client} {...options} />
        </Tabs>
      </div>
    </div>
  )
})

const Trail = observer(function Trail({ client }: { client: Client }) {
  return (
    <Breadcrumbs separator={<IconChevronRight size={16} />} className={`${classes.trail} doNotPrint`}>
      <Anchor href="#people">{t('nav.people')}</Anchor>
      <Anchor href="#people/clients">{t('people.clients')}</Anchor>
      <span>{client.getFullName()}</span>
    </Breadcrumbs>
  )
})

/** Lets a contact of several clients switch between them on the same tab. */
const ClientSelect = observer(function ClientSelect({ client, view }: { client: Client; view: string }) {
  const all = vl.clientCollection
  const clients = all?.filter((one) => one.getFullName() !== '') ?? []
  if (!all || clients.length < 2) return null
  return (
    <Select
      className={`${classes.choice} doNotPrint`}
      w={280}
      aria-label={t('clients.choose client')}
      data={clients.map((one) => ({ value: String(one.id), label: all.getDistinctName(one) }))}
      value={String(client.id)}
      onChange={(id) => id && void vl.router?.navigate(getAddress(id, view), { trigger: true })}
    />
  )
})

export default ClientPage
