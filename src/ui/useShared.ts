import { useLayoutEffect } from 'react'
import { vl, type Vl } from '../common/vl'
import { loadShared, type SharedList } from '../model/sharedData'
import { useLoaded, type Loaded } from './useLoaded'

type Lists<Names extends SharedList[]> = { [Place in keyof Names]: NonNullable<Vl[Names[Place]]> }

/**
 * Lists of the organisation that all screens share:
 *
 *     const lists = useShared('nurseCollection', 'teamCollection')
 *     <Loadable of={lists}>{([carers, teams]) => ...}</Loadable>
 *
 * Lists older than their refresh interval are loaded again; their current content shows meanwhile.
 */
export function useShared<const Names extends SharedList[]>(...names: Names): Loaded<Lists<Names>> {
  const loaded = useLoaded(names.join(), () => Promise.all(names.map((name) => loadShared(name))))
  const lists = names.map((name) => vl[name])
  const areThere = lists.every((list) => list?.fetchTime != null)
  // After a failure, another load may have succeeded. Taking its lists needs no request, and ends the error.
  const isOver = loaded.error !== undefined && lists.every((list) => list?.isFresh)
  useLayoutEffect(() => {
    if (isOver) loaded.reload()
  })
  return { ...loaded, data: (areThere ? lists : loaded.data) as Lists<Names> | undefined }
}
