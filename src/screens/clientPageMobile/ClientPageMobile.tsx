import { ActionIcon } from '@mantine/core'
import { IconChevronLeft } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { now } from '../../common/clock'
import { connection } from '../../common/connection'
import { TIME_SECOND } from '../../common/constants'
import { getTimeStringDayIfNeeded } from '../../common/dates'
import { trackPouchError } from '../../common/errorReports'
import { errorToastLines } from '../../common/errors'
import { RequestError } from '../../common/http'
import { hashHistory } from '../../common/navigation/HashHistory'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import { getClient, getKnownClient, refreshClient } from '../../offline/ClientFactory'
import { keepDoubleTap } from '../../ui/doubleTap'
import { Loadable, Spinner } from '../../ui/Loadable'
import { PersonAvatar } from '../../ui/PersonAvatar'
import { showError } from '../../ui/toasts'
import { useLoaded } from '../../ui/useLoaded'
import { useRefresh } from '../../ui/useRefresh'
import { RefreshBar } from '../day'
import classes from './ClientPageMobile.module.css'
import { ClientViewMobileInfoTab } from './ClientViewMobileInfoTab'
import { TabBar } from './TabBar'
import type { ClientTab } from './tabs'

declare module '../../common/screenProps' {
  interface ScreenProps {
    clientPageMobile: { id: string }
  }
}

/** A copy this recent isn't loaded again, for example when the carer comes back from a tab. */
const freshFor = 10 * TIME_SECOND

/** A client's page for carers. It opens with the phone's copy, which is refreshed in the background. */
const ClientPageMobile = observer(function ClientPageMobile({ id }: { id: string }) {
  const clientId = Number.parseInt(id, 10)
  const [client, setClient] = useState(() => getKnownClient(clientId))
  useEffect(() => {
    let isOpen = true
    getClient(clientId).then(
      (loaded) => {
        if (!isOpen) return
        setClient(loaded)
        if (Math.abs(now() - (loaded.get('vl_lastFetchTime') ?? 0)) > freshFor) void refreshClient(loaded)
      },
      (error: unknown) => isOpen && void leave(clientId, error),
    )
    return () => {
      isOpen = false
    }
  }, [clientId])

  if (client) return <OpenedClient client={client} />
  return (
    <div className="standIn">
      <Spinner />
    </div>
  )
})

export default ClientPageMobile

/** Returns to the day and says why the client can't be opened: neither the phone nor the back end has the record. */
async function leave(clientId: number, error: unknown) {
  trackPouchError('ClientPageMobile.initialize', error, `client/${clientId}`)
  await vl.router?.navigate('', { trigger: true, replace: true })
  const isUnreachable = error instanceof RequestError && error.status === 0
  const reasons = isUnreachable ? [t('general.network connection lost')] : errorToastLines(error)
  // If the address has no valid id, the back end's reason would blame what the carer has typed.
  showError([t('clients.could not open'), ...(clientId ? reasons : [t('errors.2003')])].join(' '))
}

/** Once a tab is open, the carer goes back to the basic data to choose another one. */
const OpenedClient = observer(function OpenedClient({ client }: { client: Client }) {
  const [tab, setTab] = useState<ClientTab>()
  // The office may change a dose or pin a note while the page is open.
  useRefresh(() => refreshClient(client))

  function open(chosen: ClientTab) {
    // Going back then leads to the page's own address, which opens the page again.
    void vl.router?.navigate(`people/clients/${client.id}/mobile/${chosen.address}`)
    keepDoubleTap()
    setTab(chosen)
    window.scrollTo({ top: 0 })
  }

  return (
    <div>
      <header className={classes.head}>
        <ActionIcon color="petrol" aria-label={t('functions.back')} onClick={() => hashHistory.back()}>
          <IconChevronLeft size={30} />
        </ActionIcon>
        <PersonAvatar kind="clients" person={client.attributes} isLarge size={44} />
        <div className={classes.words}>
          <h2 className={classes.name}>{client.getFullName()}</h2>
          <div className={classes.title}>{t(tab?.title ?? tab?.label ?? 'clients.tabs.info')}</div>
        </div>
      </header>
      {tab ? (
        <OpenedTab tab={tab} client={client} />
      ) : (
        <>
          <TabBar client={client} onChoose={open} />
          <ClientViewMobileInfoTab client={client} />
        </>
      )}
      <OfflineBar client={client} />
    </div>
  )
})

const OpenedTab = observer(function OpenedTab({ tab, client }: { tab: ClientTab; client: Client }) {
  const view = useLoaded(tab.id, async () => ({ View: await tab.load() }))
  return (
    <div className={classes.tab}>
      <Loadable of={view}>{({ View }) => <View client={client} />}</Loadable>
    </div>
  )
})

/** Says how old the phone's copy of the client is when there is no network. */
const OfflineBar = observer(function OfflineBar({ client }: { client: Client }) {
  if (!vl.phoneApp || !connection.isOffline) return null
  const fetchedAt = client.get('vl_lastFetchTime')
  const age = fetchedAt && t('general.last updated', { ago: getTimeStringDayIfNeeded(fetchedAt) })

  async function refresh() {
    if (!(await refreshClient(client))) showError(t('session.update unsuccessful'))
  }
  return (
    <RefreshBar
      warning={[t('general.currently offline'), age].filter(Boolean).join(' ')}
      onRefresh={() => void refresh()}
    />
  )
})
