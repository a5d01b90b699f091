import { IconPin } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getShortTimeString } from '../../common/dates'
import { getFullName } from '../../common/names'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Note } from '../../model/client/Note'
import { FeedRow } from './FeedRow'
import classes from './FeedRow.module.css'
import { getPageOf, picturesOf } from './people'

/** A note pinned to the client, and who has dismissed it. */
export const ClientNoteTableRowHistory = observer(function ClientNoteTableRowHistory({
  note,
  time,
}: {
  note: Note
  time: number
}) {
  const [isOpen, setIsOpen] = useState(false)
  const { createdBy, createdFirstName, createdLastName } = note.attributes
  const author = vl.userCollection?.get(createdBy)
  const role = author?.get('role')
  return (
    <FeedRow
      sender={{
        name: note.getCreatedFullName(),
        page: getPageOf(role, createdBy),
        pictures: picturesOf(role),
        person: author?.attributes ?? { firstnames: createdFirstName, lastname: createdLastName },
      }}
      time={time}
      look={{ 'data-entry': note.isDismissed() ? 'note' : 'pinned' }}
      sign={<IconPin aria-label={t('visits.client notes.pinned note')} />}
      excerpt={note.getNote()}
      isOpen={isOpen}
      onToggle={setIsOpen}
    >
      <div className={classes.text}>{note.getNote()}</div>
      {note.isDismissed() && (
        <div className={classes.time}>
          {t('visits.client notes.dismissed by')} {getDismissal(note)}
        </div>
      )}
    </FeedRow>
  )
})

/** Such as "Sari Mäkinen 3.4.2024 09:05", in the same form in every country. */
function getDismissal({ attributes }: Note) {
  const { dismissedBy, dismissedAt, dismissByFirstName, dismissByLastName } = attributes
  const name =
    vl.userCollection?.get(dismissedBy)?.getFullName() || getFullName(dismissByFirstName, dismissByLastName)
  if (!dismissedAt) return name
  const date = new Date(dismissedAt)
  const day = [date.getDate(), date.getMonth() + 1, date.getFullYear()].join('.')
  return `${name} ${day} ${getShortTimeString(date)}`
}
