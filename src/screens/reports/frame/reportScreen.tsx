import { observer } from 'mobx-react-lite'
import type { FunctionComponent } from 'react'
import { Loadable } from '../../../ui/Loadable'
import { useFreshLists } from '../../../ui/useFreshLists'
import { useShared } from '../../../ui/useShared'

const named = ['clientCollection', 'nurseCollection', 'userCollection', 'productCollection'] as const

/** Shows a report once the lists with the names in it are loaded. */
export function reportScreen<Props extends object>(report: FunctionComponent<Props>) {
  const Report = observer(report)
  return observer(function ReportScreen(props: Props) {
    const lists = useShared('clientCollection', 'nurseCollection', 'teamCollection', 'productCollection')
    // Otherwise a client or product that a colleague has just added would show as a number.
    useFreshLists(named)
    return <Loadable of={lists}>{() => <Report {...props} />}</Loadable>
  })
}
