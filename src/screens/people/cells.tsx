import { IconAlertTriangleFilled, IconPencil } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import classes from './people.module.css'

// A list draws hundreds of these while somebody types: plain elements, with the browser's own tooltips.

/** Also opens in a new tab. */
export const NameLink = ({ to, name }: { to: string; name: string }) => (
  <a href={to} title={name} className={classes.name}>
    {name}
  </a>
)

export const TeamDots = observer(function TeamDots({ teams }: { teams: readonly number[] }) {
  return (
    <span className={classes.teams}>
      {teams.map((id) => {
        const team = vl.teamCollection?.get(id)
        return (
          team && (
            <span key={id}>
              <span className={classes.dot} style={{ background: team.getColor() }} />
              {team.getName()}
            </span>
          )
        )
      })}
    </span>
  )
})

interface RowToolsProps {
  name: string
  /** The editor. */
  to: string
  /** Something is empty that the organisation wants filled in. */
  isIncomplete?: boolean
}

export const RowTools = observer(function RowTools({ name, to, isIncomplete }: RowToolsProps) {
  const missing = t('validation.important field empty')
  return (
    <span className={classes.rowTools}>
      {isIncomplete && (
        <span title={missing} role="img" aria-label={missing} className={classes.incomplete}>
          <IconAlertTriangleFilled size={18} />
        </span>
      )}
      <a href={to} title={t('functions.edit')} aria-label={`${t('functions.edit')}: ${name}`}>
        <IconPencil size={18} />
      </a>
    </span>
  )
})
