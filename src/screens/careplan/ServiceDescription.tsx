import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../common/texts'
import { ClientServiceDescription } from '../../model/careplan/ClientServiceDescription'
import type { Client } from '../../model/client/Client'
import type { Service } from '../../model/service/Service'
import { Dialog } from '../../ui/dialog'
import { Form } from '../../ui/form'
import { Loadable } from '../../ui/Loadable'
import { LimitedTextarea } from '../../ui/TextCounter'
import { useLoaded } from '../../ui/useLoaded'

const longest = 200

interface ServiceDescriptionProps {
  client: Client
  service: Service
  onClose: () => void
}

/** Describes how a service is given to this client. It is saved at once, separately from the plan. */
export const ServiceDescription = observer(function ServiceDescription({
  client,
  service,
  onClose,
}: ServiceDescriptionProps) {
  const description = useLoaded(`${client.id}/${service.id}`, () =>
    new ClientServiceDescription({ clientId: client.id!, serviceId: service.id! }).fetch(),
  )
  const title = t('clients.careplan.titles.service modal', {
    service: service.getLocalizedName(),
    client: client.getFullName(),
  })
  if (description.data)
    return <DescriptionForm description={description.data} title={title} onClose={onClose} />
  return (
    <Dialog title={title} onClose={onClose}>
      <Loadable of={description}>{() => null}</Loadable>
    </Dialog>
  )
})

interface DescriptionFormProps {
  description: ClientServiceDescription
  title: string
  onClose: () => void
}

const DescriptionForm = observer(function DescriptionForm({
  description,
  title,
  onClose,
}: DescriptionFormProps) {
  const [form] = useState(() => new Form(description))
  return (
    <Dialog title={title} form={form} action={t('functions.done')} onClose={onClose}>
      <LimitedTextarea
        {...form.field('description')}
        label={t('clients.services.service instruction')}
        placeholder={t('placeholders.enter text')}
        maxLength={longest}
        isCut
        minRows={5}
        data-autofocus
      />
    </Dialog>
  )
})
