import { ActionIcon, Collapse } from '@mantine/core'
import { IconChevronDown } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, type ComponentProps, type MouseEvent, type ReactNode } from 'react'
import { getDateStringYearIfNeeded, getShortTimeString } from '../../common/dates'
import { t } from '../../common/texts'
import { PersonAvatar } from '../../ui/PersonAvatar'
import classes from './FeedRow.module.css'
import { PersonName } from './people'

type AvatarProps = ComponentProps<typeof PersonAvatar>

/** Who stands at the beginning of a row. */
export interface Sender {
  name: string | undefined
  /** The address of the person's page, for those who may go there. */
  page?: string
  pictures: AvatarProps['kind']
  person: AvatarProps['person'] | undefined
}

interface FeedRowProps {
  sender: Sender
  time: number
  /** What kind of entry it is, by an icon, and at a visit how long it took. */
  sign: ReactNode
  /** The services of a visit; they go while the row is open, as does the excerpt. */
  icons?: ReactNode
  /** How the entry begins. */
  excerpt: ReactNode
  /** Stays at the right end. */
  addition?: ReactNode
  /** The whole entry. */
  children: ReactNode
  look: { 'data-visit-look'?: string; 'data-entry'?: 'message' | 'note' | 'pinned' }
  /** The diary was opened for this entry. */
  isHighlighted?: boolean
  /** Has fields and buttons: only the upper part closes the row. */
  isEditable?: boolean
  isOpen: boolean
  onToggle: (isOpen: boolean) => void
}

const controls = 'a, button, input, textarea'

/** One entry of the diary: a line that a tap anywhere opens. */
export const FeedRow = observer(function FeedRow({
  sender: { name, page, pictures, person },
  time,
  sign,
  icons,
  excerpt,
  addition,
  children,
  look,
  isHighlighted = false,
  isEditable = false,
  isOpen,
  onToggle,
}: FeedRowProps) {
  const row = useRef<HTMLLIElement>(null)
  useEffect(() => {
    if (isHighlighted) row.current?.scrollIntoView({ block: 'start' })
  }, [isHighlighted])

  function toggle({ target }: MouseEvent) {
    const control = (target as Element).closest(controls)
    // Who marks words to copy them wants to go on reading.
    if ((control && !control.hasAttribute('aria-expanded')) || getSelection()?.toString()) return
    onToggle(!isOpen)
  }

  return (
    <li
      ref={row}
      className={classes.row}
      {...look}
      data-highlighted={isHighlighted || undefined}
      onClick={toggle}
    >
      <div className={classes.compact}>
        <PersonAvatar kind={pictures} person={person ?? {}} size={36} />
        <div className={classes.sender}>
          <PersonName page={page}>{name || '-'}</PersonName>
          <div className={classes.time}>
            {time > 0 && `${getDateStringYearIfNeeded(time)} ${getShortTimeString(time)}`}
          </div>
        </div>
        <div className={classes.sign}>{sign}</div>
        {!isOpen && (
          <div className={classes.excerpt}>
            <span className={classes.services}>{icons}</span>
            <span className={classes.words}>{excerpt}</span>
          </div>
        )}
        <div className={classes.addition}>{addition}</div>
        <ActionIcon
          className={classes.caret}
          aria-expanded={isOpen}
          aria-label={t(isOpen ? 'functions.hide list' : 'functions.show list')}
        >
          <IconChevronDown />
        </ActionIcon>
      </div>
      <Collapse expanded={isOpen} keepMounted={false} transitionDuration={100}>
        <div
          className={classes.expanded}
          onClick={isEditable ? (event) => event.stopPropagation() : undefined}
        >
          {children}
        </div>
      </Collapse>
    </li>
  )
})
