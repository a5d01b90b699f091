import { observer } from 'mobx-react-lite'
import type { parseQueryString } from '../../../common/navigation/patterns'
import type { ScreenProps } from '../../../common/screenProps'
import { vl } from '../../../common/vl'
import { ClientSchedule } from './ClientSchedule'

declare module '../../../common/screenProps' {
  interface ScreenProps {
    weeklyCalendar: { queryParams: ReturnType<typeof parseQueryString> }
  }
}

/** The signed-in carer's own weeks. */
const WeeklyCalendar = observer(function WeeklyCalendar({ queryParams }: ScreenProps['weeklyCalendar']) {
  return <ClientSchedule carer={vl.user} queryParams={queryParams} />
})

export default WeeklyCalendar
