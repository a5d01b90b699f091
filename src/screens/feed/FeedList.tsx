import { Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { errorLines } from '../../common/errors'
import { sameId } from '../../common/sameId'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { AlertArea } from '../../ui/AlertArea'
import { SkeletonRows } from '../../ui/Loadable'
import { RetryButton } from '../../ui/RetryButton'
import { SteadyList } from '../../ui/SteadyList'
import { ClientNoteTableRowHistory } from './ClientNoteTableRowHistory'
import type { Feed, FeedEntry } from './Feed'
import classes from './Feed.module.css'
import { MessageTableRowHistory } from './MessageTableRowHistory'
import { VisitTableRowHistory } from './VisitTableRowHistory'

/** Loads more when the end of the list is this far away. */
const ahead = '600px'

/** The diary's entries, newest first. More come as the user reads on. */
export const FeedList = observer(function FeedList({ feed }: { feed: Feed }) {
  const { entries, failure, isWhole, hilightVisitId, messages, subject: target } = feed
  return (
    <>
      <SteadyList className={classes.list}>
        {entries.map((entry) => {
          const key = keyOf(entry)
          // Pass on only what doesn't change, so that a new page doesn't redraw the earlier rows.
          const { kind, record, time } = entry
          switch (kind) {
            case 'visit': {
              const isHighlighted = hilightVisitId !== undefined && sameId(record.id, hilightVisitId)
              return <VisitTableRowHistory key={key} visit={record} {...{ target, isHighlighted }} />
            }
            case 'message':
              return <MessageTableRowHistory key={key} message={record} {...{ time, target, messages }} />
            case 'note':
              return <ClientNoteTableRowHistory key={key} note={record} time={time} />
          }
        })}
      </SteadyList>
      {failure ? (
        <div className={classes.end}>
          <AlertArea button={<RetryButton onClick={() => void feed.loadMore()} />}>
            {[t(vl.phoneApp ? failure.text : 'clients.diary.fetch failed'), ...errorLines(failure.error)]}
          </AlertArea>
        </div>
      ) : isWhole ? (
        <Text className={classes.end} c="dimmed" ta="center">
          {t(entries.length || vl.phoneApp ? 'history.no more items' : 'clients.history.no items')}
        </Text>
      ) : (
        <More feed={feed} />
      )}
    </>
  )
})

/** A note that is still being sent has no id yet. */
const keyOf = ({ kind, record, time }: FeedEntry) => `${kind}${record.id ?? time}`

/** A placeholder for older entries, which loads them when it comes near. */
const More = observer(function More({ feed }: { feed: Feed }) {
  const { loads } = feed
  const place = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // A new observer reports at once: if the placeholder is still in sight after a short page, it loads the next one. A
    // slow device reports several moves together, of which the last one counts.
    const watcher = new IntersectionObserver((seen) => seen.at(-1)?.isIntersecting && void feed.loadMore(), {
      rootMargin: ahead,
    })
    watcher.observe(place.current!)
    return () => watcher.disconnect()
  }, [feed, loads])
  return (
    <div ref={place} className="doNotPrint">
      <SkeletonRows count={3} height={54} />
    </div>
  )
})
