import { makeAutoObservable, runInAction } from 'mobx'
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
    let outcome: 'hidden' | 'failed' = 'hidden'
    try {
      addSentPhoto(await uploadPhoto(this.#photo, path, (progress) => this.progressed(progress)))
    } catch {
      outcome = 'failed'
    }
    runInAction(() => {
      const isWatched = this.state === 'sending'
      this.state = outcome
      if (outcome === 'hidden') this.finish()
      else if (!isWatched) {
        showError(t('visits.upload failed'))
        this.cancel()
      }
    })
  }

  /** An upload under way continues. If it has failed or fails later, the office is told that the photo is missing. */
  cancel() {
    const failed = { ...this.#place, value: 'FAILED', timestamp: now() }
    if (this.state === 'failed') {
      new ServiceValue(failed).save().catch(() => undefined)
      this.finish()
    }
    this.state = 'hidden'
  }

  private finish() {
    unfinished.delete(this)
    if (!unfinished.size) removePictureFiles().catch(() => undefined)
  }

  private progressed({ lengthComputable, loaded, total }: UploadProgress) {
    this.percent = lengthComputable ? Math.round((loaded / total) * 100) : Math.min(this.percent + 5, 100)
  }
}
