import { Menu } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'

interface ReportedTimesProps {
  isOn: boolean
  onChange: (isOn: boolean) => void
}

/** Switches whether visits that have begun are shown at their reported instead of their planned times. */
export const VisitPlanShowReportedTimesView = observer(function VisitPlanShowReportedTimesView({
  isOn,
  onChange,
}: ReportedTimesProps) {
  return (
    <Menu.CheckboxItem checked={isOn} onChange={onChange}>
      {t('visits.show reported times')}
    </Menu.CheckboxItem>
  )
})
