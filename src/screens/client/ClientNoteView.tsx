import { ActionIcon, Text } from '@mantine/core'
import { IconPin, IconX } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { truncateString } from '../../common/strings'
import { t } from '../../common/texts'
import type { Note } from '../../model/client/Note'
import { Dialog } from '../../ui/dialog'
import { useAge } from '../../ui/useAge'
import { InfoRow } from './InfoRow'

interface ClientNoteViewProps {
  note: Note
  onDismiss: () => Promise<unknown>
}

const quotedLength = 40

/** A pinned note. It can be dismissed once the back end has stored it. */
export const ClientNoteView = observer(function ClientNoteView({ note, onDismiss }: ClientNoteViewProps) {
  const [isDismissing, setDismissing] = useState(false)
  const age = useAge(note.get('createdAt'))
  const dismiss = (
    <ActionIcon aria-label={t('visits.client notes.dismiss note')} onClick={() => setDismissing(true)}>
      <IconX size={26} />
    </ActionIcon>
  )
  return (
    <InfoRow icon={<IconPin size={22} />} isPinned control={(note.id ?? 0) > 0 && dismiss}>
      {note.getNote()}
      <Text size="sm" c="gray.7">
        {note.getCreatedFullName()} {age}
      </Text>
      {isDismissing && (
        <Dialog
          title={t('visits.client notes.dismiss note')}
          action={t('visits.client notes.dismiss')}
          isDangerous
          onAction={onDismiss}
          onClose={() => setDismissing(false)}
        >
          <Text>
            {t('visits.client notes.are you sure')}
            <br />
            <strong>&quot;{truncateString(note.get('note'), quotedLength)}&quot;?</strong>
          </Text>
          <Text c="dimmed">{t('visits.client notes.note in diary')}</Text>
        </Dialog>
      )}
    </InfoRow>
  )
})
