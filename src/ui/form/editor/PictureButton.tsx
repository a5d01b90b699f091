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

type PictureButtonProps = { record: Model<any> } & (
  | { kind: Kind; draw?: undefined }
  | {
      /** The first part of the picture's address. */
      kind: string
      /** For what is no person: given the address of the picture that was chosen just now. */
      draw: (chosen?: string) => ReactNode
    }
)

/** More than any page shows of it: a photograph as the phone has taken it would hold up each page that has it. */
const mostPixels = 1_000_000

async function makeSmall(file: File) {
  const { name, type } = file
  const picture = await redraw(file, { type, quality: 85, mostPixels }).catch(() => null)
  // One that this browser can't read goes as it is: the back end says what is wrong with it.
  return picture ? new File([picture], name, { type: picture.type }) : file
}

/** The picture of a person, and the way to another one. It is stored at once, beside the record. */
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
