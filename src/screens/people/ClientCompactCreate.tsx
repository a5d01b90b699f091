import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../common/texts'
import type { ClientRecord } from '../../model/client/ClientRecord'
import { ClientV2 } from '../../model/client/ClientV2'
import { Form } from '../../ui/form'
import { addressFields, placeField, useAddressPlace, type AddressPlace } from '../../ui/form/address'
import { RecordEditor, type Tab } from '../../ui/form/editor'
import { showSuccess } from '../../ui/toasts'

declare module '../../common/screenProps' {
  interface ScreenProps {
    clientCompactCreate: NoProps
  }
}

const tab = (place: AddressPlace): Tab<ClientRecord> => ({
  name: 'general',
  label: t('people.client.tabs.general'),
  sections: [
    {
      fields: [
        { kind: 'text', path: 'lastname', label: t('form.lastname') },
        { kind: 'text', path: 'firstnames', label: t('form.firstnames') },
        { kind: 'text', path: 'phone', label: t('form.phone') },
        {
          kind: 'lines',
          path: 'clientServiceInformation.referral',
          label: t('people.client.what is asked for'),
          isWide: true,
        },
      ],
    },
    { fields: [...addressFields<ClientRecord>('clientAddress'), placeField<ClientRecord>(place)] },
  ],
})

/** Records people who ask for care, one after another. */
const ClientCompactCreate = observer(function ClientCompactCreate() {
  const [count, setCount] = useState(0)
  return <Enquiry key={count} onDone={() => setCount(count + 1)} />
})

const Enquiry = observer(function Enquiry({ onDone }: { onDone: () => void }) {
  const [form] = useState(
    () => new Form(new ClientV2(), { checkedFields: { geocodes: 'clientAddress.latitude' } }),
  )
  const place = useAddressPlace(form, 'clientAddress')
  return (
    <RecordEditor
      form={form}
      tabs={[tab(place)]}
      title={t('nav.addClient')}
      onSave={async () => {
        await place.settle()
        return form.save()
      }}
      onSaved={() => {
        showSuccess(t('people.client.enquiry saved', { name: form.record.getFullName() }))
        scrollTo({ top: 0 })
        onDone()
      }}
    />
  )
})

export default ClientCompactCreate
