import { Menu } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'

interface ReportedTimesProps {
  isOn: boolean
  onChange: (isOn: boolean) => void
}

/** Whether visits that were begun stand where their carers reported them, not where they were planned. */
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
