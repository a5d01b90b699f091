import { Avatar, Button, Text } from '@mantine/core'
import { IconCamera, IconPhoto } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { connection } from '../../../common/connection'
import { t } from '../../../common/texts'
import type { ServiceValue } from '../../../model/service/ServiceValue'
import { messageOf, UnreadablePicture } from '../../../platform/camera'
import { AlertArea } from '../../../ui/AlertArea'
import { showError } from '../../../ui/toasts'
import { useIsShown } from '../../../ui/useIsShown'
import { usePicture } from '../../../ui/usePicture'
import { capturePhoto } from '../photos/Camera'
import { PhotoUpload } from '../photos/PhotoUpload'
import { PhotoUploadDialog } from '../photos/PhotoUploadDialog'
import { followSentPhotos } from '../photos/sentPhotos'
import type { ElementRowProps } from './elementRow'
import classes from './elements.module.css'
import ownClasses from './ServiceElementRow_Image.module.css'

/** Photos, each a value of its own. They go to the back end at once, so they need the network. */
export const ServiceElementRow_Image = observer(function ServiceElementRow_Image({
  element,
  visit,
  isReadOnly,
}: ElementRowProps) {
  const id = element.id!
  const [upload, setUpload] = useState<PhotoUpload | null>(null)
  const [failure, setFailure] = useState('')
  useEffect(() => followSentPhotos(visit, id), [visit, id])
  // A carer who leaves the visit can't retry any more.
  useEffect(() => () => upload?.cancel(), [upload])
  // The carer may leave while the picture is still being prepared.
  const isShown = useIsShown()
  // A value that isn't a number means that a photo could not be sent.
  const photos = visit.getServiceValuesForElementId(id).filter((value) => value.getIntValue() !== null)
  const name = element.getLocalizedName() ?? ''

  async function takePhoto() {
    setFailure('')
    try {
      const photo = await capturePhoto()
      if (!photo) return
      const next = new PhotoUpload(photo, visit.id!, id)
      const sending = next.send()
      if (isShown.current) setUpload(next)
      else next.cancel()
      await sending
    } catch (error) {
      const text =
        error instanceof UnreadablePicture
          ? t('visits.photo not readable')
          : t('visits.capture failed', { msg: messageOf(error) })
      if (isShown.current) setFailure(text)
      else showError(text)
    }
  }

  return (
    <div className={classes.block}>
      <div className="fieldLabel">{name}</div>
      {photos.length > 0 && (
        <div className={ownClasses.photos}>
          {photos.map((photo) => (
            <Thumbnail key={String(photo.getValue())} photo={photo} name={name} />
          ))}
        </div>
      )}
      <AlertArea>{failure}</AlertArea>
      {!isReadOnly && (
        <Button variant="default" leftSection={<IconCamera />} onClick={() => void takePhoto()}>
          {t('functions.attachPhoto')}
        </Button>
      )}
      {!isReadOnly && connection.isOffline && <Text c="dimmed">{t('visits.photos offline')}</Text>}
      {upload && <PhotoUploadDialog upload={upload} />}
    </div>
  )
})

const Thumbnail = observer(function Thumbnail({ photo, name }: { photo: ServiceValue; name: string }) {
  const picture = usePicture(`images/${photo.getIntValue()}/imageThumb`)
  return (
    <Avatar className={ownClasses.photo} src={picture} alt={name} radius="md" size={96}>
      <IconPhoto size={40} />
    </Avatar>
  )
})
