import { Button } from '@mantine/core'
import { IconUsers } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Visit } from '../../model/visit/Visit'
import { AdditionalUsersView } from '../day'
import classes from './VisitScreen.module.css'

/** How many carers do the visit together, and who they are. */
export const VisitCarers = observer(function VisitCarers({ visit }: { visit: Visit }) {
  const [areShown, setShown] = useState(false)
  const count = visit.actualNumberOfCarers()
  if (count < 2 && !visit.getActivityOf(vl.user.id)) return null
  return (
    <div className={classes.line}>
      <Button
        variant="subtle"
        fz="md"
        fullWidth
        justify="flex-start"
        leftSection={<IconUsers size={22} />}
        onClick={() => setShown(true)}
      >
        {count} {t('visits.carers allocated')}
      </Button>
      {areShown && <AdditionalUsersView visit={visit} onClose={() => setShown(false)} />}
    </div>
  )
})
