import { Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { vent } from '../../../common/events'
import { t } from '../../../common/texts'
import type { Client } from '../../../model/client/Client'
import { FileCollection } from '../../../model/file/FileCollection'
import type { FileView } from '../../../model/file/FileRecord'
import { FileAttachments } from '../../../ui/files'
import { Loadable } from '../../../ui/Loadable'
import { useLoaded } from '../../../ui/useLoaded'

/** Where a file is listed. Medicines list their own files; those attached nowhere in particular are general. */
const placeOf = (view: FileView | null | undefined): FileView => {
  if (view === 'MedicineEditView') return view
  return view === 'ClientViewHealth' || view === 'ClientMedicines' ? 'ClientViewHealth' : 'ClientViewService'
}

async function loadFiles(personId: number, viewId: FileView) {
  const files = await new FileCollection({ location: 'client', personId }).fetch()
  files.remove(files.filter((file) => placeOf(file.get('viewId')) !== viewId))
  return files
}

/** The files of one part of a client's record. Each is uploaded as soon as it is added. */
export const ClientFiles = observer(function ClientFiles({
  client,
  viewId,
}: {
  client: Client
  viewId: FileView
}) {
  const files = useLoaded(`${client.id} ${viewId}`, async () =>
    client.isNew() ? null : loadFiles(client.id!, viewId),
  )
  // A file whose answer was lost may be stored.
  useEffect(() => vent.on('request:unclear', files.reload))
  if (client.isNew()) return <Text>{t('people.client.save before files')}</Text>
  return (
    <Loadable of={files}>{(list) => list && <FileAttachments files={list} place={{ viewId }} />}</Loadable>
  )
})
