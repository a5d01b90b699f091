import { Group } from '@mantine/core'
import { IconCircleCheckFilled, IconCloudDown, IconCloudUp, IconExclamationCircle } from '@tabler/icons-react'
import { observable, runInAction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { startTimer, stopTimer } from '../common/clock'
import { vent, type Events } from '../common/events'
import { t } from '../common/texts'
import { vl } from '../common/vl'

declare module '../common/events' {
  interface Events {
    'cache:saveDirty': []
    'cache:saveClean': []
    'nursedaymanager:offlineSyncFailedFetches': []
  }
}

/** Of changes that follow each other within this time, in milliseconds, only the last one shows. */
export const animDelay = 200

const none = { error: false, download: false, upload: false, saved: false }
type Flags = typeof none

/** Whether the phone is sending or loading data, according to its events. */
export class SyncStatus {
  readonly flags = observable({ ...none })
  /** The change that shows next. */
  #next: Partial<Flags> = {}
  #timer: unknown = null

  /** Returns a function that stops listening. */
  listen() {
    const changes: [event: keyof Events, change: () => Partial<Flags>][] = [
      ['data:fetchStarted', () => ({ download: true, saved: false })],
      ['data:fetchCleared', () => ({ download: false })],
      ['cache:saveDirty', () => ({ upload: true })],
      ['cache:saveClean', () => ({ upload: false })],
      ['nursedaymanager:offlineSyncFailedFetches', () => ({ ...none, error: true })],
    ]
    const ends = changes.map(([event, change]) =>
      vent.on(event, () => {
        if (event === 'cache:saveClean' && !(this.#next.upload ?? this.flags.upload)) return
        stopTimer(this.#timer)
        this.#next = change()
        this.#timer = startTimer(() => this.#show(), animDelay)
      }),
    )
    return () => {
      stopTimer(this.#timer)
      for (const end of ends) end()
    }
  }

  #show() {
    runInAction(() => void Object.assign(this.flags, this.#next))
    this.#next = {}
  }
}

/** A small row of icons: loading, sending, failed. It shows only when there is something to report. @public */
export const StatusBar = observer(function StatusBar() {
  const [status] = useState(() => new SyncStatus())
  useEffect(() => (vl.phoneApp ? status.listen() : undefined), [status])
  const { error, download, upload, saved } = status.flags
  if (!error && !download && !upload && !saved) return null
  return (
    <Group component="span" display="inline-flex" gap="xs" role="status">
      {error && <IconExclamationCircle aria-label={t('general.error')} />}
      {download && <IconCloudDown aria-label={t('general.loading')} />}
      {upload && <IconCloudUp aria-label={t('general.uploading')} />}
      {saved && <IconCircleCheckFilled aria-label={t('general.success')} />}
    </Group>
  )
})
