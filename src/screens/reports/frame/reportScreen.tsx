import { observer } from 'mobx-react-lite'
import type { ComponentType } from 'react'
import { Loadable } from '../../../ui/Loadable'
import { useShared } from '../../../ui/useShared'

/** A report once the lists are there from which it takes its names. */
export function reportScreen<Props extends object>(Report: ComponentType<Props>) {
  return observer(function ReportScreen(props: Props) {
    const lists = useShared('clientCollection', 'nurseCollection', 'teamCollection', 'productCollection')
    return <Loadable of={lists}>{() => <Report {...props} />}</Loadable>
  })
}
