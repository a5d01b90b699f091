import { List } from '@mantine/core'
import { getDateShortTimeString } from '../../common/dates'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import { ask } from '../../ui/dialog'

interface Leaving {
  title: string
  action: string
  /** How many visits lose their carer. */
  released: string | null
  /** Visits begun that aren't done. */
  begun: readonly VisitRecord[]
  /** Who is asked for: the others name the visits. */
  nameOf: (visit: VisitRecord) => string | undefined
}

export const nameOfCarer = ({ nurse_id }: VisitRecord) => vl.nurseCollection?.get(nurse_id)?.getFullName()
export const nameOfClient = ({ client_id }: VisitRecord) => vl.clientCollection?.get(client_id)?.getFullName()

/** Says what it does to visits when somebody leaves. Without such visits there is nothing to ask. */
export async function confirmLeaving({ title, action, released, begun, nameOf }: Leaving) {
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
