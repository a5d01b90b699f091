import { t, type TextKey } from '../../common/texts'
import type { Priority } from '../../model/careplan/CareplanRow'
import classes from './careplan.module.css'

const texts: Record<Priority, TextKey> = {
  0: 'clients.careplan.status.non urgent',
  2: 'clients.careplan.status.needs attention',
  3: 'clients.careplan.status.urgent',
}

/** In the order in which users can choose them. */
export const priorities: Priority[] = [0, 2, 3]

export const getPriorityName = (priority: Priority | null) =>
  t(priority === null ? 'clients.careplan.status.label' : texts[priority])

export const PriorityDot = ({ priority }: { priority: Priority }) => (
  <span className={classes.dot} data-priority={priority} aria-hidden />
)
