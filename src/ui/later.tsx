import { observer } from 'mobx-react-lite'
import type { ComponentType } from 'react'
import { Loadable } from './Loadable'
import { useLoaded } from './useLoaded'

/** A piece that is seldom needed: it loads when it is first drawn, and what stands there all day doesn't wait for it. */
export function later<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  return observer(function Later(props: Props) {
    const piece = useLoaded('piece', async () => ({ Piece: await load() }))
    return <Loadable of={piece}>{({ Piece }) => <Piece {...props} />}</Loadable>
  })
}
