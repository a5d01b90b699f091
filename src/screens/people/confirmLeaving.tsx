import { List } from '@mantine/core'
import { getDateShortTimeString } from '../../common/dates'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import { ask } from '../../ui/dialog'

interface Leaving {
  /** Whether the user is still on the screen on which they pressed Save. */
  isHere: () => boolean
  title: string
  action: string
  /** What the change does to planned visits and working times, if anything. */
  released: string | null
  /** Visits that have started but aren't done. */
  begun: readonly VisitRecord[]
  /** Names the other person of a visit: the client if a carer leaves, the carer if a client does. */
  nameOf: (visit: VisitRecord) => string | undefined
}

export const nameOfCarer = ({ nurse_id }: VisitRecord) => vl.nurseCollection?.get(nurse_id)?.getFullName()
export const nameOfClient = ({ client_id }: VisitRecord) => vl.clientCollection?.get(client_id)?.getFullName()

/** When a client or carer leaves, says what changes and asks for confirmation. If nothing changes, returns true. */
export async function confirmLeaving({ isHere, title, action, released, begun, nameOf }: Leaving) {
  // The user has left without saving. On the page of somebody else, the question would be taken for one about them.
  if (!isHere()) return false
  if (!released && !begun.length) return true
  return ask({
    title,
    action,
    isDangerous: true,
    text: (
      <>
        {released}
        {begun.length > 0 && (
          <>
            <p>{t('people.client.visits not done')}</p>
            <List size="sm">
              {begun.map((visit) => (
                <List.Item key={visit.id}>
                  {visit.plannedStartTime && getDateShortTimeString(visit.plannedStartTime)} {nameOf(visit)}
                </List.Item>
              ))}
            </List>
          </>
        )}
      </>
    ),
  })
}
