import { Menu as Dropdown, UnstyledButton } from '@mantine/core'
import { IconChevronDown, IconExternalLink } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { EUserRoleCarer } from '../../common/constants'
import { pageEvents, vent } from '../../common/events'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { officeAccounts, officeRoleOf } from '../../model/user/officeAccounts'
import { FeatureDot } from '../../ui/features'
import { PersonAvatar } from '../../ui/PersonAvatar'
import { chooseLanguage, getChosenLanguage, languages } from '../Footer'
import { activeMenu } from './activeMenu'
import { entriesFor, getCustomLinks, isEntry, type MenuEntry } from './entries'
import classes from './Menu.module.css'
import { getDisplayName, userEntries } from './userEntries'

const picturesOf = (userRole: string | null) =>
  userRole === EUserRoleCarer ? 'nurses' : officeAccounts[officeRoleOf(userRole) ?? 'superAdmin'].pictures

const openProfile = () =>
  void vl.router?.navigate(`people/users/${officeRoleOf(vl.userRole)}/${vl.user.id}`, { trigger: true })

/** The signed-in user's own menu. */
export const LoginInfo = observer(function LoginInfo({ onHelp }: { onHelp?: () => void }) {
  const actions: Record<string, (() => void) | undefined> = {
    refresh: () => vent.fire('refresh'),
    profile: openProfile,
    help: onHelp,
    logout: () => pageEvents.fire('logout'),
  }
  const { user, userRole } = vl
  return (
    <div id="loginInfo" className={classes.area}>
      <Dropdown width={230} withArrow={false}>
        <Dropdown.Target>
          <UnstyledButton
            className={classes.user}
            px="sm"
            fz="sm"
            fw={600}
            aria-current={activeMenu.item === '#loginInfo' ? 'page' : undefined}
            aria-label={getDisplayName(user)}
          >
            <PersonAvatar
              kind={picturesOf(userRole)}
              person={user.attributes}
              size={28}
              className={classes.picture}
            />
            <span className={classes.userName}>{getDisplayName(user)}</span>
            <IconChevronDown size={18} aria-hidden />
            <FeatureDot place="#loginInfo" />
          </UnstyledButton>
        </Dropdown.Target>
        <Dropdown.Dropdown>
          {entriesFor(userEntries, userRole).map((place, index) => {
            if (isEntry(place)) return <Entry key={place.id} entry={place} onClick={actions[place.id]} />
            if (place.id === 'customLinks') return <CustomLinks key={place.id} />
            if (place.id === 'language') return <Languages key={place.id} />
            return <Dropdown.Divider key={index} />
          })}
        </Dropdown.Dropdown>
      </Dropdown>
    </div>
  )
})

interface EntryProps {
  entry: MenuEntry
  onClick?: () => void
}

/** An entry of a dropdown menu. */
export const Entry = observer(function Entry({ entry: { id, label, icon: Icon, to }, onClick }: EntryProps) {
  const look = { id, leftSection: Icon && <Icon size={18} aria-hidden /> }
  const content = (
    <>
      {t(label)}
      <FeatureDot place={`#${id}`} />
    </>
  )
  return to ? (
    <Dropdown.Item component="a" href={to} {...look}>
      {content}
    </Dropdown.Item>
  ) : (
    <Dropdown.Item onClick={onClick} {...look}>
      {content}
    </Dropdown.Item>
  )
})

const Languages = observer(function Languages() {
  return (
    <Dropdown.RadioGroup value={getChosenLanguage()}>
      {languages.map(({ value, label }) => (
        <Dropdown.RadioItem key={value} value={value} onClick={() => chooseLanguage(value)}>
          {label}
        </Dropdown.RadioItem>
      ))}
    </Dropdown.RadioGroup>
  )
})

/** The organisation's own links, in reverse order. */
const CustomLinks = observer(function CustomLinks() {
  return getCustomLinks()
    .toReversed()
    .map(({ name, address }, index) => (
      <Dropdown.Item
        key={index}
        component="a"
        href={address}
        target="_blank"
        rel="noopener"
        leftSection={<IconExternalLink size={18} aria-hidden />}
      >
        {name}
      </Dropdown.Item>
    ))
})
