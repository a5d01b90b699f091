import { makeAutoObservable } from 'mobx'
import { now } from '../../../common/clock'
import { t } from '../../../common/texts'
import type { UploadProgress } from '../../../common/upload'
import { ServiceValue } from '../../../model/service/ServiceValue'
import { removePictureFiles, type Photo } from '../../../platform/camera'
import { showError } from '../../../ui/toasts'
import { uploadPhoto } from './Camera'
import { addSentPhoto } from './sentPhotos'

/** The uploads that still need their photo. A phone can only delete the files of all photos at once. */
const unfinished = new Set<PhotoUpload>()

/** The upload of one photo. It starts at once and doesn't go through the save queue. */
export class PhotoUpload {
  /** "hidden": it has arrived, or the carer doesn't wait for it. */
  state: 'sending' | 'failed' | 'hidden' = 'sending'
  percent = 1
  readonly #photo: Photo
  readonly #place: { visitId: number; serviceElementId: number }

  constructor(photo: Photo, visitId: number, serviceElementId: number) {
    this.#photo = photo
    this.#place = { visitId, serviceElementId }
    makeAutoObservable(this)
    unfinished.add(this)
  }

  async send() {
    this.state = 'sending'
    this.percent = 1
    const { visitId, serviceElementId } = this.#place
    const path = `servicevalues/${visitId}/${serviceElementId}/image`
    try {
      addSentPhoto(await uploadPhoto(this.#photo, path, (progress) => this.progressed(progress)))
    } catch {
      return this.fail()
    }
    this.finish()
  }

  private fail() {
    // The carer decides whether to try again.
    if (this.state === 'sending') this.state = 'failed'
    else {
      showError(t('visits.upload failed'))
      this.giveUp()
    }
  }

  /** The carer doesn't wait any longer. An upload under way continues. */
  cancel() {
    if (this.state === 'failed') this.giveUp()
    else this.state = 'hidden'
  }

  /** Tells the office that the photo is missing. */
  private giveUp() {
    const missing = { ...this.#place, value: 'FAILED', timestamp: now() }
    new ServiceValue(missing).save().catch(() => undefined)
    this.finish()
  }

  private finish() {
    this.state = 'hidden'
    unfinished.delete(this)
    if (!unfinished.size) removePictureFiles().catch(() => undefined)
  }

  private progressed({ lengthComputable, loaded, total }: UploadProgress) {
    this.percent = lengthComputable ? Math.round((loaded / total) * 100) : Math.min(this.percent + 5, 100)
  }
}
