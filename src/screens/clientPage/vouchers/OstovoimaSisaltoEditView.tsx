import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import type { Client } from '../../../model/client/Client'
import type { Ostovoima } from '../../../model/client/Ostovoima'
import { Detail, Details } from '../../../ui/Details'
import { Dialog } from '../../../ui/dialog'

interface OstovoimaSisaltoEditViewProps {
  client: Client
  voucher: Ostovoima
  onClose: () => void
}

/** Shows a voucher, and detaches it. */
export const OstovoimaSisaltoEditView = observer(function OstovoimaSisaltoEditView({
  client,
  voucher,
  onClose,
}: OstovoimaSisaltoEditViewProps) {
  return (
    <Dialog
      title={`${t('clients.psop.ostovoima')} ${client.getFullName()}`}
      action={t('functions.delete')}
      isDangerous
      onAction={() => voucher.destroy({ wait: true })}
      onClose={onClose}
    >
      <Details>
        <Detail label="clients.psop.ostovoimaTunniste">{voucher.id}</Detail>
      </Details>
    </Dialog>
  )
})
