import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { errorLines } from '../../common/errors'
import { isPropertyEnabled } from '../../common/properties'
import { ESettingsContactViewShowMessageInput } from '../../common/propertyNames'
import { userRoleContact } from '../../common/signedIn'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import type { Nurse } from '../../model/user/Nurse'
import { AlertArea } from '../../ui/AlertArea'
import { RetryButton } from '../../ui/RetryButton'
import { useRefresh } from '../../ui/useRefresh'
import { composerFor } from './Composer'
import { Feed } from './Feed'
import { FeedList } from './FeedList'
import { MessageComposer } from './MessageComposer'

interface VisitHistoryFeedProps {
  /** The client or carer whose diary this is. */
  subject: Client | Nurse
  /** Opens the diary at a visit. */
  hilightVisitId?: string
}

/** The diary: a box for a new message, and below it visits, messages and pinned notes in one list. */
const VisitHistoryFeed = observer(function VisitHistoryFeed({
  subject,
  hilightVisitId,
}: VisitHistoryFeedProps) {
  const [feed] = useState(() => new Feed(subject, hilightVisitId))
  useRefresh(() => feed.refresh())
  const composer = composerFor(subject)
  useEffect(() => {
    composer.onSent = (message) => feed.add(message)
    return () => {
      composer.onSent = null
    }
  }, [composer, feed])
  const mayWrite = !userRoleContact() || isPropertyEnabled(ESettingsContactViewShowMessageInput)
  return (
    <div>
      {mayWrite && <MessageComposer composer={composer} />}
      {/* The phone app already says when there is no network. */}
      {feed.refreshError !== undefined && !vl.phoneApp && (
        <AlertArea button={<RetryButton onClick={() => void feed.refresh()} />}>
          {[t('clients.diary.fetch failed'), ...errorLines(feed.refreshError)]}
        </AlertArea>
      )}
      <FeedList feed={feed} />
    </div>
  )
})

/** The diary tab of a client's page in the office, and for contacts. */
export const ClientFeedTab = ({ client, visitId }: { client: Client; visitId?: string }) => (
  <VisitHistoryFeed key={`${client.id} ${visitId}`} subject={client} hilightVisitId={visitId} />
)

/** The diary tab of the carer's client page on the phone. */
export const MobileFeedTab = ({ client }: { client: Client }) => (
  <VisitHistoryFeed key={client.id} subject={client} />
)

/** The diary tab of a carer's page in the office. */
export const CarerFeedTab = ({ carer }: { carer: Nurse }) => (
  <VisitHistoryFeed key={carer.id} subject={carer} />
)
