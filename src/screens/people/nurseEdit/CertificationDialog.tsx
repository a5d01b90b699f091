import { Anchor, Button, FileButton, Text } from '@mantine/core'
import { IconUpload } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import { getFileUrl, uploadFileFile } from '../../../common/files'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { FileCollection } from '../../../model/file/FileCollection'
import type { FileRecord } from '../../../model/file/FileRecord'
import { UserCertification } from '../../../model/user/UserCertification'
import type { CarerCertificationRecord } from '../../../model/user/UserRecord'
import { AlertArea } from '../../../ui/AlertArea'
import { Dialog } from '../../../ui/dialog'
import { formOfPart } from '../../../ui/form'
import { Fields, type Field } from '../../../ui/form/editor'
import { Loadable } from '../../../ui/Loadable'
import { useAction } from '../../../ui/useAction'
import { useLoaded } from '../../../ui/useLoaded'
import { RemoveButton } from '../rows/RemoveButton'
import classes from '../rows/rows.module.css'

interface CertificationDialogProps {
  carerId: number | null
  held?: CarerCertificationRecord
  /** The carer's other certifications, which can't be added again. */
  others: (number | null)[]
  onDone: (held: CarerCertificationRecord) => void
  onClose: () => void
}

export const CertificationDialog = observer(function CertificationDialog({
  carerId,
  held,
  others,
  onDone,
  onClose,
}: CertificationDialogProps) {
  const [form] = useState(() =>
    formOfPart(new UserCertification(held), onDone, (draft): Record<string, string> =>
      draft.get('certification').id ? {} : { 'certification.id': t('validation.enter a value') },
    ),
  )
  const [isSending, setSending] = useState(false)
  const certification = form.get('certification')
  const fields: Field<CarerCertificationRecord>[] = [
    {
      kind: 'choice',
      path: 'certification.id',
      label: t('people.carer.certification'),
      isWide: true,
      options: (vl.compliancesCollection?.models ?? []).map((one) => ({
        id: one.id!,
        name: one.getName() ?? '',
        isRemoved: one.get('isDeleted') || others.includes(one.id),
      })),
    },
    { kind: 'day', path: 'date', label: t('people.carer.valid from') },
    { kind: 'day', path: 'expires', label: t('people.carer.valid until') },
    { kind: 'lines', path: 'notes', label: t('people.client.notes'), isWide: true },
    {
      kind: 'own',
      path: 'files',
      label: t('people.carer.files'),
      isWide: true,
      draw: () =>
        carerId && certification.id ? (
          <Files
            carerId={carerId}
            certificationId={certification.id}
            ids={form.get('files') ?? []}
            onChange={(files) => form.set('files', files)}
            onSending={setSending}
          />
        ) : (
          <Text c="dimmed">
            {t(carerId ? 'people.carer.choose certification first' : 'people.carer.save carer first')}
          </Text>
        ),
    },
  ]
  return (
    <Dialog
      title={held ? t('people.carer.edit certification') : t('people.carer.add certification')}
      form={form}
      action={t('functions.done')}
      onAction={() => {
        const name = vl.compliancesCollection?.get(certification.id)?.getName() ?? certification.name
        form.set('certification', { id: certification.id, name })
        return form.save()
      }}
      isBusy={isSending}
      onClose={onClose}
    >
      <Fields form={form} fields={fields} />
    </Dialog>
  )
})

interface FilesProps {
  carerId: number
  certificationId: number
  ids: readonly number[]
  onChange: (ids: number[]) => void
  /** Says whether a file is being sent. Until it has arrived, the certification can't hold it. */
  onSending: (isSending: boolean) => void
}

/** Files that prove a certification. Each is sent as soon as it is chosen. */
const Files = observer(function Files({ carerId, certificationId, ids, onChange, onSending }: FilesProps) {
  const files = useLoaded(carerId, () =>
    new FileCollection({ location: 'certification', personId: carerId }).fetch(),
  )
  const resetButton = useRef<() => void>(null)
  const send = useAction(async (file: File) => {
    const record = { name: file.name, nurseId: carerId, certificationId }
    onSending(true)
    const stored = await uploadFileFile<FileRecord & typeof record>(file, record).finally(() =>
      onSending(false),
    )
    files.data?.add(stored)
    onChange([...ids, stored.id!])
  })

  function choose(file: File | null) {
    if (!file) return
    // Lets the user choose the same file again.
    resetButton.current?.()
    void send.run(file)
  }

  return (
    <Loadable of={files}>
      {(list) => (
        <>
          {ids.map((id) => {
            const name = list.get(id)?.get('name') ?? '-'
            return (
              <div key={id} className={classes.row}>
                <Anchor href={getFileUrl(id, name)} target="_blank" className={classes.rest}>
                  {name}
                </Anchor>
                <RemoveButton name={name} onClick={() => onChange(ids.filter((one) => one !== id))} />
              </div>
            )
          })}
          <FileButton resetRef={resetButton} onChange={choose}>
            {(button) => (
              <Button
                {...button}
                variant="default"
                leftSection={<IconUpload size={18} />}
                loading={send.isRunning}
              >
                {t('functions.selectFile')}
              </Button>
            )}
          </FileButton>
          <AlertArea>{send.failure}</AlertArea>
        </>
      )}
    </Loadable>
  )
})
