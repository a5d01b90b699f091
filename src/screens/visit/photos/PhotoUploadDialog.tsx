import { Group, Progress, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import { Dialog } from '../../../ui/dialog'
import type { PhotoUpload } from './PhotoUpload'

/** Shows the progress of an upload, and offers to try again when it has failed. */
export const PhotoUploadDialog = observer(function PhotoUploadDialog({ upload }: { upload: PhotoUpload }) {
  const { state, percent } = upload
  if (state === 'hidden') return null
  const hasFailed = state === 'failed'
  return (
    <Dialog
      title={t('general.uploading')}
      cancel="functions.cancel"
      action={hasFailed ? t('functions.retry') : undefined}
      failure={hasFailed && t('visits.upload failed')}
      onAction={() => {
        void upload.send()
        // The dialog stays open and shows the progress.
        return false
      }}
      onClose={() => upload.cancel()}
      closeOnClickOutside={false}
    >
      {!hasFailed && (
        <div>
          <Group justify="space-between">
            <Text>{t('visits.uploading image')}</Text>
            <Text fw={650}>{percent}%</Text>
          </Group>
          <Progress value={percent} size="lg" mt="xs" aria-label={t('visits.uploading image')} />
        </div>
      )}
    </Dialog>
  )
})
