import { getDateString, getShortTimeString } from '../../common/dates'
import { request, RequestError } from '../../common/http'
import { t } from '../../common/texts'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'
import { ask } from '../../ui/dialog'

interface Save {
  method: 'PUT' | 'POST'
  address: string
  query: Record<string, string>
  json: Partial<WorkSlotRecord>
}

const mostNamed = 5

/** Asks before a carer works twice at a time. Answers whether it was saved. */
export async function saveWorkingTime({ method, address, query, json }: Save) {
  const save = (allowOverlap: boolean) =>
    request(`${address}?${new URLSearchParams({ ...query, allowOverlap: String(allowOverlap) })}`, {
      method,
      json,
    })
  try {
    await save(false)
    return true
  } catch (error) {
    if (!(error instanceof RequestError) || error.status !== 409) throw error
    const { workSlots } = error.responseJSON as { workSlots: WorkSlotRecord[] }
    const lines = workSlots.map(({ slotStartTime: start, slotEndTime: end }) =>
      [getDateString(start!), `${getShortTimeString(start!)}–${getShortTimeString(end!)}`].join(' '),
    )
    return ask({
      title: t('people.page.works already'),
      text: [...lines.slice(0, mostNamed), ...(lines.length > mostNamed ? ['...'] : [])].join(', '),
      action: t('visits.save anyway'),
      onAction: () => save(true),
    })
  }
}
