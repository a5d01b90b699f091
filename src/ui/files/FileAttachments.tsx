import { ActionIcon, Anchor, Button, Checkbox, FileButton, Text, Tooltip } from '@mantine/core'
import { IconDeviceMobile, IconPaperclip, IconTrash, IconX } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import { getFileUrl } from '../../common/files'
import { t } from '../../common/texts'
import type { File as AttachedFile } from '../../model/file/File'
import type { FileCollection } from '../../model/file/FileCollection'
import { ask, Dialog } from '../dialog'
import classes from './files.module.css'
import { sendFile, type FilePlace, type WaitingFiles } from './sendFile'

interface FileAttachmentsProps {
  /** The client's or carer's files, already loaded. New files are added to this list. */
  files: FileCollection
  /** Where new files are attached. If it names a medicine, only that medicine's files are shown. */
  place: FilePlace
  /** For a record without an id: its files wait here until it is saved. */
  waiting?: WaitingFiles
}

/** The files attached to a record, with buttons to add and delete them. Each file is sent as soon as it is added. */
export const FileAttachments = observer(function FileAttachments({
  files,
  place,
  waiting,
}: FileAttachmentsProps) {
  const [chosen, setChosen] = useState<File | null>(null)
  const resetButton = useRef<() => void>(null)
  const shown = waiting
    ? []
    : files.filter((file) => !('medicineId' in place) || file.get('medicineId') === place.medicineId)

  return (
    <div>
      {shown.map((file) => (
        <AttachedRow key={file.id} file={file} />
      ))}
      {waiting?.files.map((one, index) => (
        <div key={index} className={classes.row}>
          <IconPaperclip size={18} />
          <span className={classes.name}>
            {one.file.name} <Text span>({t('form.files.goes out with save')})</Text>
          </span>
          {one.visibleForCarer && <VisibleSign />}
          <ActionIcon
            aria-label={`${t('functions.remove')}: ${one.file.name}`}
            onClick={() => waiting.remove(one)}
          >
            <IconX size={18} />
          </ActionIcon>
        </div>
      ))}
      <FileButton resetRef={resetButton} onChange={setChosen}>
        {(button) => (
          <Button {...button} variant="default" leftSection={<IconPaperclip size={18} />}>
            {t('form.files.add')}
          </Button>
        )}
      </FileButton>
      {chosen && (
        <AddFileDialog
          file={chosen}
          hasCarers={files.options.location === 'client' || files.options.location === 'medicine'}
          onAdd={(visibleForCarer) =>
            waiting
              ? waiting.add({ file: chosen, visibleForCarer })
              : sendFile(files, { file: chosen, visibleForCarer }, place)
          }
          onClose={() => {
            // Lets the user choose the same file again.
            resetButton.current?.()
            setChosen(null)
          }}
        />
      )}
    </div>
  )
})

const VisibleSign = observer(function VisibleSign() {
  const label = t('form.data available to carer')
  return (
    <Tooltip label={label}>
      <IconDeviceMobile size={18} aria-label={label} />
    </Tooltip>
  )
})

const AttachedRow = observer(function AttachedRow({ file }: { file: AttachedFile }) {
  const name = file.get('name') ?? ''
  return (
    <div className={classes.row}>
      <IconPaperclip size={18} />
      <Anchor className={classes.name} href={getFileUrl(file.id!, name)} target="_blank" rel="noreferrer">
        {name}
      </Anchor>
      {file.visibleForCarer() && <VisibleSign />}
      <Tooltip label={t('functions.delete')}>
        <ActionIcon
          aria-label={`${t('functions.delete')}: ${name}`}
          onClick={() =>
            void ask({
              title: t('form.files.delete', { name }),
              action: t('functions.delete'),
              isDangerous: true,
              onAction: () => file.destroy({ wait: true }),
            })
          }
        >
          <IconTrash size={18} />
        </ActionIcon>
      </Tooltip>
    </div>
  )
})

interface AddFileDialogProps {
  file: File
  /** Whether the user can make the file visible to carers: only for the files of a client. */
  hasCarers: boolean
  onAdd: (visibleForCarer: boolean) => unknown
  onClose: () => void
}

const AddFileDialog = observer(function AddFileDialog({
  file,
  hasCarers,
  onAdd,
  onClose,
}: AddFileDialogProps) {
  const [isVisible, setVisible] = useState(false)
  return (
    <Dialog
      title={t('form.files.add')}
      action={t('functions.add')}
      firstFocus="action"
      onAction={() => onAdd(isVisible)}
      onClose={onClose}
    >
      <Text>{file.name}</Text>
      {hasCarers && (
        <Checkbox
          mt="sm"
          label={t('form.data available to carer')}
          checked={isVisible}
          onChange={({ currentTarget }) => setVisible(currentTarget.checked)}
        />
      )}
    </Dialog>
  )
})
