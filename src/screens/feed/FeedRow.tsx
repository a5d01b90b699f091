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

/** The person at the start of a row. */
export interface Sender {
  name: string | undefined
  /** The address of the person's page, if this user may open it. */
  page?: string
  pictures: AvatarProps['kind']
  person: AvatarProps['person'] | undefined
}

interface FeedRowProps {
  sender: Sender
  time: number
  /** An icon for the kind of entry. A visit also shows how long it took. */
  sign: ReactNode
  /** The services of a visit. Like the excerpt, they are hidden while the row is open. */
  icons?: ReactNode
  /** The start of the entry. */
  excerpt: ReactNode
  /** Always shown, at the right end. */
  addition?: ReactNode
  /** The whole entry. */
  children: ReactNode
  look: { 'data-visit-look'?: string; 'data-entry'?: 'message' | 'note' | 'pinned' }
  /** The diary was opened at this entry. */
  isHighlighted?: boolean
  /** The open row has fields and buttons, so that only a tap on its upper part closes it. */
  isEditable?: boolean
  isOpen: boolean
  onToggle: (isOpen: boolean) => void
}

const controls = 'a, button, input, textarea'

/** An entry of the diary. A tap anywhere on its line opens it. */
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
    // Selecting words to copy them must not close the row.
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
