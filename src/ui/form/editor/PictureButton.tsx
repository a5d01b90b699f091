import { FileButton, Tooltip, UnstyledButton } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { errorToastLines } from '../../../common/errors'
import { uploadFile } from '../../../common/files'
import { t } from '../../../common/texts'
import type { Model } from '../../../model/Model'
import { PersonAvatar } from '../../PersonAvatar'
import { showError } from '../../toasts'
import classes from './editor.module.css'

type Kind = React.ComponentProps<typeof PersonAvatar>['kind']
interface Pictured {
  id: number | null
  firstnames: string
  lastname: string
  hasImage: boolean
}

/** The picture of a person, and the way to another one. It is stored at once, beside the record. */
export const PictureButton = observer(function PictureButton({
  kind,
  record,
}: {
  kind: Kind
  record: Model<any>
}) {
  const [chosen, setChosen] = useState<string>()
  const [isSending, setSending] = useState(false)
  useEffect(() => {
    if (chosen) return () => URL.revokeObjectURL(chosen)
  }, [chosen])
  const person = record.attributes as Pictured
  const picture = <PersonAvatar kind={kind} person={person} size={40} {...(chosen && { src: chosen })} />
  if (record.isNew()) return picture

  async function send(file: File | null) {
    if (!file || isSending) return
    setSending(true)
    try {
      await uploadFile(file, String(record.id), `${kind}/${record.id}`)
      record.set('hasImage', true, { fromBackend: true })
      setChosen(URL.createObjectURL(file))
    } catch (error) {
      showError(errorToastLines(error).join(' '))
    } finally {
      setSending(false)
    }
  }

  return (
    <FileButton accept="image/png,image/jpeg,image/gif,image/webp" onChange={(file) => void send(file)}>
      {(button) => (
        <Tooltip label={t('people.change picture')}>
          <UnstyledButton
            {...button}
            className={classes.picture}
            aria-label={t('people.change picture')}
            data-sending={isSending || undefined}
          >
            {picture}
          </UnstyledButton>
        </Tooltip>
      )}
    </FileButton>
  )
})
