import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Nurse } from '../../model/user/Nurse'
import { Empty } from '../../ui/Loadable'
import { PersonAvatar } from '../../ui/PersonAvatar'
import { TeamIndicator } from '../../ui/TeamIndicator'
import classes from './home.module.css'

/** The carers at work, each with a link to their page. */
export const HomeCarerListView = observer(function HomeCarerListView({ carers }: { carers: Nurse[] }) {
  if (!carers.length) return <Empty>{t('home.no carers working')}</Empty>
  return (
    <ul className={classes.carers}>
      {carers.map((carer) => (
        <li key={carer.id}>
          <NurseListItemView carer={carer} />
        </li>
      ))}
    </ul>
  )
})

const NurseListItemView = observer(function NurseListItemView({ carer }: { carer: Nurse }) {
  return (
    <a href={`#people/carers/${carer.id}`} className={classes.carer}>
      <TeamIndicator teams={carer.getTeamsForNurse()}>
        <PersonAvatar kind="nurses" person={carer.attributes} size={52} />
      </TeamIndicator>
      {vl.nurseCollection?.getDistinctName(carer)}
    </a>
  )
})
