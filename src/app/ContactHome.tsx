import { Box, Center } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { hashHistory } from '../common/navigation/HashHistory'
import { t } from '../common/texts'
import { getClientSummaries } from '../model/sharedData'
import { AlertArea } from '../ui/AlertArea'
import { Spinner } from '../ui/Loadable'
import { RetryButton } from '../ui/RetryButton'
import { showError } from '../ui/toasts'
import { useLoaded } from '../ui/useLoaded'

declare module '../common/screenProps' {
  interface ScreenProps {
    contactHome: NoProps
  }
}

/** The home screen of a client's contact is the client's page. */
const ContactHome = observer(function ContactHome() {
  const {
    data: clientId,
    error,
    reload,
  } = useLoaded('clients', async () => {
    const clients = await getClientSummaries()
    return clients.at(0)?.id ?? null
  })
  const hasFailed = error !== undefined
  useEffect(() => {
    // Replace this address, so that the back button doesn't lead here again. Toasts that are open stay.
    if (clientId) hashHistory.navigate(`people/clients/${clientId}`, { trigger: true, replace: true })
    else if (hasFailed) showError(t('general.errors.error loading content'))
  }, [clientId, hasFailed])

  if (hasFailed) {
    // In the middle, because the toast would cover it at the top.
    return (
      <Center mih="50vh">
        <RetryButton onClick={reload} />
      </Center>
    )
  }
  if (clientId === null)
    return (
      <Box p="lg">
        <AlertArea kind="warning">{t('contacts.you have no access to any client')}</AlertArea>
      </Box>
    )
  return <Spinner />
})

export default ContactHome
