import { observer } from 'mobx-react-lite'
import type { ComponentType } from 'react'
import { Loadable } from './Loadable'
import { useLoaded } from './useLoaded'

/** A component that is seldom needed. It loads when it is first rendered, and the screen around it doesn't wait. */
export function later<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  return observer(function Later(props: Props) {
    const piece = useLoaded('piece', async () => ({ Piece: await load() }))
    return <Loadable of={piece}>{({ Piece }) => <Piece {...props} />}</Loadable>
  })
}
