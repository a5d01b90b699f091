import { IconAlertTriangleFilled } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { ImportantFieldValidator } from '../../common/ImportantFieldValidator'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import type { Nurse } from '../../model/user/Nurse'
import classes from './people.module.css'

// A list draws hundreds of these while the user types, so use plain elements with the browser's own tooltips.

export const TeamDots = observer(function TeamDots({ teams }: { teams: readonly number[] }) {
  return (
    <span className={classes.teams}>
      {teams.map((id) => {
        const team = vl.teamCollection?.get(id)
        return (
          team && (
            <span key={id}>
              <span className={classes.dot} style={{ background: team.getColor() }} />
              <span className={classes.teamName}>{team.getName()}</span>
            </span>
          )
        )
      })}
    </span>
  )
})

/** Warns that a field is empty which the organisation wants filled in. */
export const IncompleteSign = observer(function IncompleteSign({
  record,
  important,
}: {
  record: Client | Nurse
  important: string
}) {
  if (!ImportantFieldValidator.hasEmptyImportantFields(record, important)) return null
  const missing = t('validation.important field empty')
  return (
    <span title={missing} role="img" aria-label={missing} className={classes.incomplete}>
      <IconAlertTriangleFilled size={18} />
    </span>
  )
})
