import { Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { isInDemo } from '../../../common/properties'
import { t } from '../../../common/texts'
import type { Visit } from '../../../model/visit/Visit'
import type { VisitProcess } from '../VisitProcess'
import { canAddServices, canCancel, isOwnClientVisit } from '../visitRules'
import classes from '../VisitScreen.module.css'
import { AddService } from './AddService'
import { AssignToCarer } from './AssignToCarer'
import { VisitCancellation } from './VisitCancellation'

/** What the main carer can do with a visit besides documenting it. */
export const VisitFunctions = observer(function VisitFunctions(props: {
  process: VisitProcess
  visit: Visit
}) {
  const { visit } = props
  const functions = [
    canAddServices(visit) && <AddService key="add" {...props} />,
    canCancel(visit) && <VisitCancellation key="cancel" {...props} />,
    isInDemo() && isOwnClientVisit(visit) && <AssignToCarer key="assign" {...props} />,
  ].filter(Boolean)
  if (!functions.length) return null
  return (
    <section className={`${classes.section} ${classes.functions}`}>
      <Title order={2} size="h3">
        {t('visits.extra functions')}
      </Title>
      {functions}
    </section>
  )
})
