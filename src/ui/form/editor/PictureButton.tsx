import { FileButton, Tooltip, UnstyledButton } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useState, type ReactNode } from 'react'
import { errorToastLines } from '../../../common/errors'
import { uploadFile } from '../../../common/files'
import { t } from '../../../common/texts'
import type { Model } from '../../../model/Model'
import { redraw } from '../../../platform/camera'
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

type PictureButtonProps = { record: Model<any>; onStored?: () => void } & (
  | { kind: Kind; draw?: undefined }
  | {
      /** The first part of the picture's path. */
      kind: string
      /** For a picture that isn't of a person. It gets the address of a picture that the user has just chosen. */
      draw: (chosen?: string) => ReactNode
    }
)

/** No page shows more pixels than this. A photo at its full size would slow down every page that shows it. */
const mostPixels = 1_000_000

async function makeSmall(file: File) {
  const { name, type } = file
  const picture = await redraw(file, { type, quality: 85, mostPixels }).catch(() => null)
  // Send a picture that this browser can't read as it is: the back end says what is wrong with it.
  return picture ? new File([picture], name, { type: picture.type }) : file
}

/** A person's picture; a click on it chooses a new one. The picture is stored at once, separately from the record. */
export const PictureButton = observer(function PictureButton(props: PictureButtonProps) {
  const { kind, record } = props
  const [chosen, setChosen] = useState<string>()
  const [isSending, setSending] = useState(false)
  useEffect(() => {
    if (chosen) return () => URL.revokeObjectURL(chosen)
  }, [chosen])
  const person = record.attributes as Pictured
  const picture = props.draw ? (
    props.draw(chosen)
  ) : (
    <PersonAvatar kind={props.kind} person={person} size={40} {...(chosen && { src: chosen })} />
  )
  if (record.isNew()) return picture

  async function send(file: File | null) {
    if (!file || isSending) return
    setSending(true)
    try {
      const picture = await makeSmall(file)
      await uploadFile(picture, String(record.id), `${kind}/${record.id}`)
      record.set('hasImage', true, { fromBackend: true })
      setChosen(URL.createObjectURL(picture))
      props.onStored?.()
    } catch (error) {
      const failure = t('general.errors.error uploading', { fileName: file.name })
      showError([failure, ...errorToastLines(error)].join('. '))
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
