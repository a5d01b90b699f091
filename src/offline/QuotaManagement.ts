import { now } from '../common/clock'
import { TIME_MINUTE } from '../common/constants'
import { pageEvents, vent } from '../common/events'
import { vl } from '../common/vl'
import { freeDiskSpace, protectStorage, storageEstimate } from '../platform/diskSpace'

declare module '../common/events' {
  interface Events {
    'disk:error': []
    'disk:warning': []
    'quota:error': []
    'quota:warning': []
    'quota:level': [usage: number, quota: number, amountUsed: number]
  }
}

/** @public */
export const QUOTA_WARNING_LEVEL = 0.9,
  QUOTA_ERROR_LEVEL = 0.98
/** In kB. @public */
export const DISK_WARNING_LEVEL = 200 * 1024,
  DISK_ERROR_LEVEL = 50 * 1024

/** On a full device, one write after another fails. The carer is told again after this time. */
const pauseBetweenAlarms = 10 * TIME_MINUTE

/** Fires "disk:warning" or "disk:error" if the phone's disk is nearly full. */
export async function getFreeDiskSpace() {
  try {
    const free = await freeDiskSpace()
    if (free === null) return
    console.info(`Quota management API, free disk space: ${free}k (${Math.floor(free / 1024)}M)`)
    if (free < DISK_ERROR_LEVEL) vent.fire('disk:error')
    else if (free < DISK_WARNING_LEVEL) vent.fire('disk:warning')
  } catch (error) {
    console.info('Quota management API error, failed to get disk space: ', error)
  }
}

/** Reports how full the app's own storage is: "quota:level" always, "quota:warning" or "quota:error" if it is nearly full. */
export async function testAndReportQuota() {
  try {
    const estimate = await storageEstimate()
    if (!estimate) {
      console.info('Quota management API not supported')
      return
    }
    const { usage, quota } = estimate
    const amountUsed = usage > 0 && quota > 0 ? usage / quota : 0
    console.info(`Quota used ${usage} / ${quota} ${(amountUsed * 100).toFixed(2)}%`)
    if (amountUsed > QUOTA_ERROR_LEVEL) {
      console.error('Quota over error threshold: ', amountUsed)
      vent.fire('quota:error')
    } else if (amountUsed > QUOTA_WARNING_LEVEL) {
      console.warn('Quota over warning threshold: ', amountUsed)
      vent.fire('quota:warning')
    }
    vent.fire('quota:level', usage, quota, amountUsed)
  } catch (error) {
    console.info('Quota management API error: ', error)
  }
}

function check() {
  void getFreeDiskSpace()
  void testAndReportQuota()
}

let lastAlarm: number | null = null

function checkFullStorage() {
  if (lastAlarm !== null && Math.abs(now() - lastAlarm) < pauseBetweenAlarms) return
  lastAlarm = now()
  console.error('Quota manager: Out of storage!')
  // Only a shell knows the free disk space, but a write has failed: what the carer types now may not survive a restart.
  vent.fire('disk:error')
  void testAndReportQuota()
}

vent.on('login', () => {
  check()
  if (vl.phoneApp) protectStorage().catch((error) => console.info('Storage not protected:', error))
})
pageEvents.on('storage:quotaExceeded', checkFullStorage)
check()
