import { makeAutoObservable, runInAction } from 'mobx'
import { delay, now } from '../../common/clock'
import { TIME_SECOND } from '../../common/constants'
import { trackFault } from '../../common/errorReports'
import { pageEvents } from '../../common/events'
import { t } from '../../common/texts'
import { Model, type Operation, type SyncOptions } from '../../model/Model'
import { locationFetcher } from '../../offline/locationFetcher'
import type { DevicePosition } from '../../platform/position'
import { showError } from '../../ui/toasts'

/** How long a message without a place waits for one. */
const waitForPlace = 4 * TIME_SECOND
/** A carer in danger must soon know whether the call has arrived. */
const longestWait = 15 * TIME_SECOND

interface EmergencyRecord {
  id: number | null
  /** The back end knows who sent it. */
  nurse_id: null
  /** 0 and 0 mean that the place is unknown. */
  latitude: number
  longitude: number
  timestamp: number
}

class EmergencyMessage extends Model<EmergencyRecord> {
  protected override defaults() {
    return { nurse_id: null, latitude: 0, longitude: 0 }
  }

  protected override urlRoot() {
    return 'api/v1/emergencymessages'
  }

  /** Even an empty answer means that the office has the call. */
  protected override sync(operation: Operation, options: SyncOptions) {
    return super.sync(operation, options, { mayBeEmpty: true })
  }
}

/**
 * A carer's call to the office for help, with the place. It is sent even if the carer leaves the screen. A toast then says if it
 * has failed.
 */
export class EmergencyCall {
  state: 'question' | 'sending' | 'sent' | 'failed' = 'question'
  private latitude = 0
  private longitude = 0
  private isOpen = false

  constructor() {
    makeAutoObservable(this)
  }

  /** Follows the phone's position until the returned function is called. */
  open() {
    this.isOpen = true
    const last = locationFetcher.getLastKnownLocation()
    if (last) this.currentPosition(last)
    const stop = pageEvents.on('geo:locationChanged', (position) => this.currentPosition(position))
    locationFetcher.getCurrentPosition()
    return () => {
      this.isOpen = false
      stop()
    }
  }

  currentPosition({ coords: { latitude, longitude } }: DevicePosition) {
    this.latitude = latitude
    this.longitude = longitude
  }

  async sendEmergencyMsg() {
    if (this.state === 'sending' || this.state === 'sent') return
    this.state = 'sending'
    if (!this.latitude || !this.longitude) {
      locationFetcher.getCurrentPosition()
      await delay(waitForPlace)
    }
    const { latitude, longitude } = this
    try {
      const message = new EmergencyMessage({ latitude, longitude, timestamp: now() })
      await message.save(null, { timeout: longestWait })
      runInAction(() => (this.state = 'sent'))
    } catch (error) {
      trackFault(error)
      runInAction(() => (this.state = 'failed'))
      if (!this.isOpen) showError(t('emergency message.error'))
    }
  }
}
