import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { vl } from '../common/vl'
import classes from './TeamIndicator.module.css'

const [first, step, radius] = [1.25 * Math.PI, 0.18 * Math.PI, 29]

interface TeamIndicatorProps {
  teams: readonly number[] | null | undefined
  /** The photo that the dots surround. */
  children: ReactNode
}

/** Shows a person's teams as coloured dots around the photo, from the upper left downwards. */
export const TeamIndicator = observer(function TeamIndicator({ teams, children }: TeamIndicatorProps) {
  return (
    <span className={classes.frame}>
      {children}
      {teams?.map((id, place) => {
        const team = vl.teamCollection?.get(id)
        const angle = first + step * place
        const [top, left] = [radius * Math.cos(angle) + 24, radius * Math.sin(angle) + 32]
        return (
          team && (
            <span
              key={id}
              className={classes.dot}
              style={{ top, left, background: team.getColor() }}
              title={team.getName()}
            />
          )
        )
      })}
    </span>
  )
})
