import { IconExclamationCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import { getTimestampAgeSmart } from '../../common/dates'
import { openFileInWindow } from '../../common/files'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import type { File } from '../../model/file/File'
import { FileCollection } from '../../model/file/FileCollection'
import { AlertArea } from '../../ui/AlertArea'
import { Empty, Loadable } from '../../ui/Loadable'
import { DataTable, type Column } from '../../ui/table'
import { useLoaded } from '../../ui/useLoaded'
import classes from './sections.module.css'

/** The files in the client's record that carers may see. A tap opens one in a window of its own. */
export const ClientViewMobileFileAttachments = observer(function ClientViewMobileFileAttachments({
  client,
}: {
  client: Client
}) {
  const personId = client.id!
  const files = useLoaded(personId, () => new FileCollection({ location: 'client', personId }).fetch())
  const isOpening = useRef(false)
  const [failure, setFailure] = useState<string>()

  async function open(file: File) {
    if (isOpening.current) return
    isOpening.current = true
    setFailure(undefined)
    const name = file.get('name') ?? ''
    const isOpened = await openFileInWindow(personId, file.id!, name).finally(
      () => (isOpening.current = false),
    )
    if (!isOpened) setFailure(t('clients.files.open failed', { name }))
  }

  const columns: Column<File>[] = [
    { name: 'category', label: t('general.category'), value: getCategory },
    { name: 'name', label: t('clients.files.filename'), value: (file) => file.get('name'), width: '42%' },
    {
      name: 'timestamp',
      label: t('clients.files.added'),
      value: (file) => file.get('timestamp'),
      show: (file) => getTimestampAgeSmart(file.get('timestamp')),
    },
  ]
  return (
    <>
      <AlertArea>{failure}</AlertArea>
      <Loadable of={files} failure={t('general.errors.error loading content')}>
        {(list) => (
          <DataTable
            of={list.filter((file) => file.visibleForCarer())}
            columns={columns}
            keyOf={(file) => file.id!}
            order={{ column: 'category', isDescending: false }}
            onRowClick={(file) => void open(file)}
            empty={<Empty>{t('datatables.emptyTable')}</Empty>}
          />
        )}
      </Loadable>
      <p className={classes.notice}>
        <IconExclamationCircle aria-hidden />
        <span>{t('clients.files.carer download helper')}</span>
      </p>
    </>
  )
})

/** The part of the record to which the file is attached. */
function getCategory(file: File) {
  switch (file.get('viewId')) {
    case 'ClientViewService':
      return t('clients.tabs.service')
    case 'MedicineEditView':
    case 'ClientMedicines':
      return t('clients.tabs.medicines')
    case 'ClientViewHealth':
      return t('clients.tabs.health')
    default:
      return ''
  }
}
