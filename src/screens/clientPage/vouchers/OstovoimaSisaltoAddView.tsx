import { TextInput } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../../common/texts'
import type { Client } from '../../../model/client/Client'
import type { OstovoimaSisaltoCollection } from '../../../model/client/Ostovoima'
import { Dialog } from '../../../ui/dialog'
import { fieldMark } from '../../../ui/fieldMark'

interface OstovoimaSisaltoAddViewProps {
  client: Client
  vouchers: OstovoimaSisaltoCollection
  onClose: () => void
}

/** Attaches a voucher by its number. */
export const OstovoimaSisaltoAddView = observer(function OstovoimaSisaltoAddView({
  client,
  vouchers,
  onClose,
}: OstovoimaSisaltoAddViewProps) {
  const [number, setNumber] = useState('')
  const [refused, setRefused] = useState<string | null>(null)

  async function attach() {
    setRefused(null)
    const isKnown = await vouchers.attach(number)
    if (!isKnown) setRefused(number)
    return isKnown
  }

  return (
    <Dialog
      title={`${t('clients.psop.addOstovoimaTitle')} ${client.getFullName()}`}
      action={t('functions.save')}
      hasTyped={number !== ''}
      // Spaces alone also count as 0.
      isActionDisabled={Number(number) === 0}
      onAction={attach}
      onClose={onClose}
    >
      <TextInput
        label={t('clients.psop.ostovoimaTunniste')}
        placeholder={t('placeholders.ostovoimaTunniste')}
        autoComplete="off"
        value={number}
        onChange={(event) => setNumber(event.currentTarget.value)}
        {...fieldMark({ error: refused === number ? t('clients.psop.invalid purchase power') : null })}
      />
    </Dialog>
  )
})
