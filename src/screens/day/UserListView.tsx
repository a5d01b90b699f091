import { ActionIcon, UnstyledButton } from '@mantine/core'
import { IconChevronLeft, IconSearch } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { vent } from '../../common/events'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import type { TeamCollection } from '../../model/team/Team'
import type { Nurse } from '../../model/user/Nurse'
import { DialogFrame } from '../../ui/dialog'
import { Empty, Loadable, SkeletonRows } from '../../ui/Loadable'
import { PersonAvatar } from '../../ui/PersonAvatar'
import { SearchField } from '../../ui/SearchField'
import { useShared } from '../../ui/useShared'
import { findPeople } from './findPeople'
import classes from './UserListView.module.css'

const maxItemsPerRender = 20

type PickerProps = {
  /** People who are never offered. */
  hiddenUserIds?: readonly (number | null)[]
  onClose: () => void
} & (
  | { mode: 'carer'; onSelect: (carer: Nurse) => void }
  | {
      mode: 'client'
      onSelect: (client: Client) => void
      /** Clients whose service has ended before this are left out. */
      visitStartTime?: number | null
    }
)

/** A list over the whole screen of the phone, from which the carer chooses one carer or one client. */
export const UserListView = observer(function UserListView(props: PickerProps) {
  const { mode, hiddenUserIds, onClose } = props
  const [typed, setTyped] = useState('')
  const lists = useShared(mode === 'carer' ? 'nurseCollection' : 'clientCollection', 'teamCollection')
  const close = useEffectEvent(onClose)
  useEffect(() => {
    // The phone's back button closes only the list: the screen below keeps its place.
    vent.fire('blockBackButton', true)
    const listening = [
      vent.on('device:backbutton', () => close()),
      vent.on('login:lockScreenActive', () => close()),
    ]
    return () => {
      for (const end of listening) end()
      vent.fire('blockBackButton', false)
    }
  }, [])

  const search = t(mode === 'carer' ? 'general.search carers' : 'general.search clients')
  return (
    <DialogFrame
      fullScreen
      padding={0}
      radius={0}
      attributes={{ content: { 'aria-label': search } }}
      onClose={onClose}
    >
      <div className={classes.bar}>
        <ActionIcon aria-label={t('functions.back')} onClick={onClose} data-autofocus>
          <IconChevronLeft size={28} />
        </ActionIcon>
        <SearchField
          className={classes.search}
          label={search}
          leftSection={<IconSearch size={22} />}
          value={typed}
          onChange={setTyped}
        />
      </div>
      <Loadable of={lists} loading={<SkeletonRows count={10} height={64} />}>
        {([people, teams]) => (
          <People
            // Starts from the top again with each letter.
            key={typed}
            people={findPeople<Nurse | Client>(people.models, {
              typed,
              hiddenUserIds,
              visitStartTime: props.mode === 'client' ? props.visitStartTime : null,
            })}
            teams={teams}
            onSelect={(person) => {
              props.onSelect(person as Nurse & Client)
              onClose()
            }}
          />
        )}
      </Loadable>
    </DialogFrame>
  )
})

interface PeopleProps {
  people: (Nurse | Client)[]
  teams: TeamCollection
  onSelect: (person: Nurse | Client) => void
}

/** Opens a long list at once. The rest is drawn while the carer scrolls. */
const People = observer(function People({ people, teams, onSelect }: PeopleProps) {
  const [count, setCount] = useState(maxItemsPerRender)
  const more = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const observer = new IntersectionObserver((places) => {
      if (places.at(-1)?.isIntersecting) setCount((last) => last + maxItemsPerRender)
    })
    if (more.current) observer.observe(more.current)
    return () => observer.disconnect()
  }, [count])

  if (!people.length) return <Empty>{t('clients.no results')}</Empty>
  return (
    <>
      <ul className={classes.people}>
        {people.slice(0, count).map((person) => (
          <UserListItem key={person.id} person={person} teams={teams} onSelect={onSelect} />
        ))}
      </ul>
      {count < people.length && <div ref={more} className={classes.more} />}
    </>
  )
})

const UserListItem = observer(function UserListItem({
  person,
  teams,
  onSelect,
}: Omit<PeopleProps, 'people'> & { person: Nurse | Client }) {
  const isClient = 'getTeamsForClient' in person
  const team = teams.get((isClient ? person.getTeamsForClient() : person.getTeamsForNurse())?.[0])
  return (
    <li>
      <UnstyledButton className={classes.person} onClick={() => onSelect(person)}>
        <PersonAvatar kind={isClient ? 'clients' : 'nurses'} person={person.attributes} size={44} />
        <span>
          <span className={classes.name}>
            {isClient
              ? vl.clientCollection?.getDistinctName(person)
              : vl.nurseCollection?.getDistinctName(person)}
          </span>{' '}
          {team && `(${team.getName()})`}
        </span>
      </UnstyledButton>
    </li>
  )
})
