import { observer } from 'mobx-react-lite'
import type { ComponentType } from 'react'
import { Loadable } from '../../../ui/Loadable'
import { useFreshLists } from '../../../ui/useFreshLists'
import { useShared } from '../../../ui/useShared'

const named = ['clientCollection', 'nurseCollection', 'userCollection', 'productCollection'] as const

/** A report once the lists are there from which it takes its names. */
export function reportScreen<Props extends object>(Report: ComponentType<Props>) {
  return observer(function ReportScreen(props: Props) {
    const lists = useShared('clientCollection', 'nurseCollection', 'teamCollection', 'productCollection')
    // A colleague's new client or product would stand there as a number.
    useFreshLists(named)
    return <Loadable of={lists}>{() => <Report {...props} />}</Loadable>
  })
}
