import { ActionIcon, Button, Popover, Title } from '@mantine/core'
import { IconInfoCircle, IconPencil } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../../common/texts'
import type { Client } from '../../../model/client/Client'
import { OstovoimaSisaltoCollection, type Ostovoima } from '../../../model/client/Ostovoima'
import { Detail, Details } from '../../../ui/Details'
import { Empty, Loadable } from '../../../ui/Loadable'
import { useLoaded } from '../../../ui/useLoaded'
import { OstovoimaSisaltoAddView } from './OstovoimaSisaltoAddView'
import { OstovoimaSisaltoEditView } from './OstovoimaSisaltoEditView'
import classes from './vouchers.module.css'

/** Shows the client's service vouchers, and attaches or detaches one. */
export const ClientPSOP = observer(function ClientPSOP({ client }: { client: Client }) {
  const clientId = client.id!
  const vouchers = useLoaded(clientId, () => new OstovoimaSisaltoCollection({ clientId }).fetch())
  const [isAdding, setAdding] = useState(false)
  const [edited, setEdited] = useState<Ostovoima | null>(null)
  return (
    <div className={classes.tab}>
      <Title order={2} size="h3">
        {t('clients.psop.infoLabel')}
      </Title>
      <Details>
        <Detail label="form.name">{client.getFullName()}</Detail>
        <Detail label="clients.psop.client id title">
          {clientId} <NumberInfo />
        </Detail>
      </Details>
      <Title order={2} size="h3">
        {t('clients.psop.ostovoimas')}
      </Title>
      <Loadable
        of={vouchers}
        isEmpty={(list) => !list.length}
        empty={<Empty>{t('clients.psop.no ostovoimas')}</Empty>}
      >
        {(list) => (
          <ul className={classes.list}>
            {list.map((voucher) => (
              <li key={voucher.id}>
                {voucher.get('service')} ({voucher.id})
                <ActionIcon
                  aria-label={`${t('functions.edit')}: ${voucher.id}`}
                  onClick={() => setEdited(voucher)}
                >
                  <IconPencil size={18} />
                </ActionIcon>
              </li>
            ))}
          </ul>
        )}
      </Loadable>
      <Button variant="default" disabled={!vouchers.data} onClick={() => setAdding(true)}>
        {t('clients.psop.addOstovoima')}
      </Button>
      {isAdding && vouchers.data && (
        <OstovoimaSisaltoAddView client={client} vouchers={vouchers.data} onClose={() => setAdding(false)} />
      )}
      {edited && (
        <OstovoimaSisaltoEditView client={client} voucher={edited} onClose={() => setEdited(null)} />
      )}
    </div>
  )
})

const NumberInfo = observer(function NumberInfo() {
  return (
    <Popover position="top" width={280}>
      <Popover.Target>
        <ActionIcon size={24} aria-label={t('clients.psop.client id title')}>
          <IconInfoCircle size={18} />
        </ActionIcon>
      </Popover.Target>
      <Popover.Dropdown>{t('clients.psop.client id content')}</Popover.Dropdown>
    </Popover>
  )
})
