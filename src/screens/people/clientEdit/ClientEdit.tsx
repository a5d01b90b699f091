import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { now } from '../../../common/clock'
import { compareDays, getDateEnd, getDateFromModelDateString, getDateString } from '../../../common/dates'
import { hashHistory } from '../../../common/navigation/HashHistory'
import type { ScreenProps } from '../../../common/screenProps'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Client } from '../../../model/client/Client'
import { ClientV2 } from '../../../model/client/ClientV2'
import { getVisitsAfterService } from '../../../model/visit/leftBehind'
import { Form } from '../../../ui/form'
import { useAddressPlace } from '../../../ui/form/address'
import { customLimits, leaveEditor, PictureButton, RecordEditor } from '../../../ui/form/editor'
import { Loadable } from '../../../ui/Loadable'
import { showSuccess } from '../../../ui/toasts'
import { useLoaded } from '../../../ui/useLoaded'
import { useShared } from '../../../ui/useShared'
import { confirmLeaving, nameOfCarer } from '../confirmLeaving'
import { clientEditorTabs } from './clientEditorTabs'

declare module '../../../common/screenProps' {
  interface ScreenProps {
    clientEdit: { id: string | undefined; currentTab: string | undefined }
  }
}

/** The editor of a client's record, or of a new client if there is no id. */
const ClientEdit = observer(function ClientEdit({ id, currentTab }: ScreenProps['clientEdit']) {
  const client = useLoaded(id ?? 'new', async () =>
    id ? new ClientV2({ id: Number(id) }).fetch() : new ClientV2(),
  )
  const lists = useShared('teamCollection', 'nurseCollection', 'serviceCollection')
  return (
    <Loadable of={lists}>
      {() => (
        <Loadable of={client}>{(record) => <ClientEditor client={record} firstTab={currentTab} />}</Loadable>
      )}
    </Loadable>
  )
})

/** Updates the list of clients that all screens share, and has the teams loaded again. */
function tellLists(client: Client) {
  vl.clientCollection?.add(client.toJSON(), { merge: true, fromBackend: true })
  vl.clientCollection?.sort()
  vl.teamCollection?.markFetchingRequired()
}

const endOfService = 'clientServiceInformation.serviceEndDate'

/** The end of service that the user has just set, as the last moment of its day. Null if the form can't be saved. */
function getNewEndOfService(form: Form<Client>) {
  const end = form.get(endOfService) as number | string | null
  if (!end || !form.isChanged(endOfService) || form.draft.isNew() || form.draft.validate()) return null
  return getDateEnd(typeof end === 'string' ? getDateFromModelDateString(end)! : end)
}

async function confirmEndOfService(client: Client, end: Date, isHere: () => boolean) {
  const { allocated, staying, begun } = await getVisitsAfterService(client.id!, end)
  const count = allocated.length
  const released = t('people.client.visits released', { count, date: getDateString(end) })
  const isTodayLeft = staying.length > 0 && compareDays(end, now())
  return confirmLeaving({
    isHere,
    title: t('people.client.end service question'),
    action: t('people.client.end service'),
    released: count ? `${released}${isTodayLeft ? ` ${t('people.client.visits of today')}` : ''}` : null,
    begun,
    nameOf: nameOfCarer,
  })
}

const ClientEditor = observer(function ClientEditor({
  client,
  firstTab,
}: {
  client: Client
  firstTab?: string
}) {
  const [form] = useState(
    () =>
      new Form(client, {
        checkedFields: {
          dateErrorContainer: endOfService,
          geocodes: 'clientAddress.latitude',
        },
        longest: customLimits('clientCustom1Model'),
      }),
  )
  const place = useAddressPlace(form, 'clientAddress')
  const [wasNew] = useState(client.isNew())
  const page = `people/clients/${client.id}`
  const name = client.getFullName()

  const keepTab = (tab: string) => {
    if (client.id) hashHistory.navigate(`${page}/view/${tab}`, { replace: true })
  }

  async function save() {
    const isHere = hashHistory.watch()
    await place.settle()
    const end = getNewEndOfService(form)
    if (end && !(await confirmEndOfService(client, end, isHere))) return false
    // Also release visits that get a carer while the question is open.
    form.draft.releaseAllocatedVisits = end !== null
    try {
      return await form.save()
    } finally {
      form.draft.releaseAllocatedVisits = false
    }
  }

  function leave(isDone: boolean) {
    tellLists(client)
    showSuccess(t('general.save successful'))
    if (!isDone) return
    if (!wasNew) return hashHistory.back()
    // Contacts can only be added to a stored client, so open them next. The back button leads from there to the client.
    const saved = `people/clients/${client.id}`
    hashHistory.navigate(saved, { replace: true })
    hashHistory.navigate(`${saved}/view/contacts`, { trigger: true })
  }

  return (
    <RecordEditor
      form={form}
      tabs={clientEditorTabs(form, place)}
      firstTab={firstTab}
      onTab={keepTab}
      title={name || t('nav.addClient')}
      picture={<PictureButton kind="clients" record={client} />}
      trail={[
        { label: t('nav.people'), to: '#people' },
        { label: t('people.clients'), to: '#people/clients' },
        ...(client.id ? [{ label: name, to: `#${page}` }] : []),
      ]}
      onSave={save}
      onSaved={leave}
      onCancel={() => void leaveEditor()}
    />
  )
})

export default ClientEdit
