import { Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import type { Client } from '../../../model/client/Client'
import { FileCollection } from '../../../model/file/FileCollection'
import type { FileView } from '../../../model/file/FileRecord'
import { FileAttachments } from '../../../ui/files'
import { Loadable } from '../../../ui/Loadable'
import { useLoaded } from '../../../ui/useLoaded'

/** The files that belong to one side of a client's record. Each goes out when it is added. */
export const ClientFiles = observer(function ClientFiles({
  client,
  viewId,
}: {
  client: Client
  viewId: FileView
}) {
  const files = useLoaded(`${client.id} ${viewId}`, async () =>
    client.isNew() ? null : new FileCollection({ location: 'client', personId: client.id!, viewId }).fetch(),
  )
  if (client.isNew()) return <Text>{t('people.client.save before files')}</Text>
  return (
    <Loadable of={files}>{(list) => list && <FileAttachments files={list} place={{ viewId }} />}</Loadable>
  )
})
