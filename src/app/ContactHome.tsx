import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { t } from '../common/texts'
import { vl } from '../common/vl'
import { getClientSummaries } from '../model/sharedData'
import { AlertArea } from '../ui/AlertArea'
import { Empty, Spinner } from '../ui/Loadable'
import { useLoaded } from '../ui/useLoaded'

/** A client's contact person has no home but the client's page. */
export const ContactHome = observer(function ContactHome() {
  const {
    data: clientId,
    error,
    reload,
  } = useLoaded('clients', async () => {
    const clients = await getClientSummaries()
    return clients.at(0)?.id ?? null
  })
  useEffect(() => {
    // In the place of this address, so that the way back doesn't lead here again.
    if (clientId) void vl.router?.navigate(`people/clients/${clientId}`, { trigger: true, replace: true })
  }, [clientId])

  if (error !== undefined) {
    const retry = (
      <Button variant="default" onClick={reload}>
        {t('functions.retry')}
      </Button>
    )
    return <AlertArea button={retry}>{t('general.errors.error loading content')}</AlertArea>
  }
  return clientId === null ? <Empty>{t('contacts.you have no access to any client')}</Empty> : <Spinner />
})

export default ContactHome
