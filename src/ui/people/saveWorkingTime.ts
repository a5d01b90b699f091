import { getDateString, getShortTimeString } from '../../common/dates'
import { RequestError } from '../../common/http'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'
import { ask } from '../dialog'

const mostNamed = 5

/**
 * Saves a carer's working time. If it overlaps with other working time, it asks the user, and then saves again with the
 * overlap allowed. Returns whether it was saved.
 */
export async function saveWorkingTime(save: (allowOverlap: boolean) => Promise<unknown>) {
  try {
    await save(false)
    return true
  } catch (error) {
    if (!(error instanceof RequestError) || error.status !== 409) throw error
    const { workSlots } = error.responseJSON as { workSlots: WorkSlotRecord[] }
    const lines = workSlots.map(({ slotStartTime: start, slotEndTime: end }) =>
      [getDateString(start!), `${getShortTimeString(start!)}–${getShortTimeString(end!)}`].join(' '),
    )
    // On a slow network, the user may have gone on to another carer.
    const carer = vl.nurseCollection?.findDistinctName(workSlots[0]?.nurseId) ?? '-'
    return ask({
      title: t('people.page.works already'),
      text: [carer, ...lines.slice(0, mostNamed), ...(lines.length > mostNamed ? ['...'] : [])].join(', '),
      action: t('visits.save anyway'),
      onAction: () => save(true),
    })
  }
}
