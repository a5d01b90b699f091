import { ActionIcon, Loader, Menu as Dropdown, Tooltip, UnstyledButton } from '@mantine/core'
import { useMediaQuery } from '@mantine/hooks'
import { IconHelpCircle } from '@tabler/icons-react'
import { autorun } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import {
  getCompanyTimeZoneOffset,
  getTimeZoneStringFromOffset,
  isOnCompanyTimeZone,
} from '../../common/dates'
import { trackFault } from '../../common/errorReports'
import { errorToastLines } from '../../common/errors'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyEnableTimeZoneCheck, EPropertyIntercomEnabled } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { NotificationMenu } from '../../screens/notifications'
import { Feedback } from '../../screens/signin'
import { FeatureDot } from '../../ui/features'
import { regions, showModal } from '../../ui/regions'
import { showError, showWarning } from '../../ui/toasts'
import { usePageMark } from '../../ui/usePageMark'
import { officeRoles } from '../routes'
import { activeMenu } from './activeMenu'
import { entriesFor, isEntry, type MenuEntry } from './entries'
import { isSurveyDue, surveyShown } from './feedbackSurvey'
import { GlobalSearch } from './GlobalSearch'
import { getHelpAddress, openHelpCentre, startChat, stopChat } from './helpCentre'
import { Entry, LoginInfo } from './LoginInfo'
import classes from './Menu.module.css'
import { additions, pages, tools } from './officeEntries'
import { TeamSelect } from './TeamSelect'

function warnOfTimeZone() {
  const isChecked = officeRoles.includes(vl.userRole ?? '') && isPropertyEnabled(EPropertyEnableTimeZoneCheck)
  if (!isChecked || isOnCompanyTimeZone()) return
  const timezone = getTimeZoneStringFromOffset(getCompanyTimeZoneOffset() ?? 0)
  showWarning(t('login.time zone mismatch', { timezone }))
}

/** The office's bar: the pages, the menu for adding, the user's own menu, and below them the choice of team. */
const Menu = observer(function Menu() {
  const role = vl.userRole
  // The other roles have no use for a team.
  const hasSubMenu = officeRoles.includes(role ?? '')
  usePageMark('officeBar')
  useEffect(warnOfTimeZone, [])
  useEffect(() => {
    const stopFollowing = autorun(startChat)
    return () => {
      stopFollowing()
      stopChat()
    }
  }, [])
  return (
    <header className="doNotPrint">
      <div id="topMenu" className={classes.top}>
        <a href="#" className={classes.brand}>
          Velmora
        </a>
        <nav className={classes.pages}>
          {entriesFor(pages, role).map((entry) => (
            <Page key={entry.id} entry={entry} />
          ))}
        </nav>
        {regions.isLoading && <Loader color="white" size="xs" aria-label={t('general.loading')} />}
        <div className={classes.tools}>
          {entriesFor(tools, role).map((place) => {
            if (isEntry(place) && place.id !== 'addItemMenu')
              return <Tool key={place.id} entry={place} onClick={place.to ? undefined : writeMessage} />
            return (
              <div key={place.id} id={place.id}>
                {isEntry(place) ? <AddMenu entry={place} /> : <NotificationMenu />}
              </div>
            )
          })}
          {!hasSubMenu && <HelpButton />}
          <LoginInfo onHelp={openHelpCentre} />
        </div>
      </div>
      {hasSubMenu && (
        <div id="subMenu" className={classes.sub}>
          <TeamSelect />
          <div className={classes.tools}>
            <GlobalSearch />
            <HelpButton />
          </div>
        </div>
      )}
      <FeedbackSurvey />
    </header>
  )
})

const Page = observer(function Page({ entry: { id, label, icon: Icon, to } }: { entry: MenuEntry }) {
  const isNarrow = useMediaQuery('(max-width: 60em)')
  const isActive = activeMenu.item === `#${id}`
  return (
    <Tooltip label={t(label)} disabled={!isNarrow}>
      <a
        id={id}
        href={to}
        className={classes.page}
        aria-current={isActive ? 'page' : undefined}
        aria-label={t(label)}
      >
        {Icon && <Icon size={18} aria-hidden />}
        {!isNarrow && t(label)}
        <FeatureDot place={`#${id}`} />
      </a>
    </Tooltip>
  )
})

interface ToolProps extends React.ComponentProps<'button'> {
  entry: MenuEntry
}

const Tool = observer(function Tool({ entry: { id, label, icon: Icon, to }, ...button }: ToolProps) {
  const look = { color: 'white', className: classes.tool, 'aria-label': t(label) }
  const content = (
    <>
      {Icon && <Icon size={20} />}
      <FeatureDot place={`#${id}`} />
    </>
  )
  return (
    <Tooltip label={t(label)} disabled={button['aria-expanded'] === true}>
      {to ? (
        <ActionIcon id={id} component="a" href={to} {...look}>
          {content}
        </ActionIcon>
      ) : (
        <ActionIcon id={id} {...button} {...look}>
          {content}
        </ActionIcon>
      )}
    </Tooltip>
  )
})

/** Opens a dialog whose code is loaded on demand. */
async function openLater(open: () => Promise<void>) {
  try {
    await open()
  } catch (error) {
    trackFault(error)
    showError(errorToastLines(error).join('. '))
  }
}

const addVisit = () =>
  openLater(async () => {
    const { openNewVisit } = await import('../../screens/schedule')
    openNewVisit()
  })

const writeMessage = () =>
  void openLater(async () => {
    const { ComposeDialog } = await import('../../screens/messages')
    const close = showModal(<ComposeDialog onClose={() => close()} />, 'composeView')
  })

/** The menu behind the plus button. */
const AddMenu = observer(function AddMenu({ entry }: { entry: MenuEntry }) {
  return (
    <Dropdown withArrow={false}>
      <Dropdown.Target>
        <Tool entry={entry} />
      </Dropdown.Target>
      <Dropdown.Dropdown>
        {entriesFor(additions, vl.userRole).map((place) => {
          if (!isEntry(place)) return <Dropdown.Divider key="line" />
          return <Entry key={place.id} entry={place} onClick={() => void addVisit()} />
        })}
      </Dropdown.Dropdown>
    </Dropdown>
  )
})

/** Hidden if the organisation has the chat widget, which has its own help centre. */
const HelpButton = observer(function HelpButton() {
  if (isPropertyEnabled(EPropertyIntercomEnabled) || !getHelpAddress()) return null
  return (
    <UnstyledButton
      id="helpcenter-link"
      className={classes.help}
      px="sm"
      fz="sm"
      fw={600}
      onClick={openHelpCentre}
    >
      <IconHelpCircle size={18} aria-hidden />
      {t('helper.link button')}
    </UnstyledButton>
  )
})

/** Asks the office from time to time how it likes the system. */
const FeedbackSurvey = observer(function FeedbackSurvey() {
  const [isOpen, setOpen] = useState(false)
  useEffect(() => {
    // Without the user's preferences, the time of the last survey is unknown.
    isSurveyDue().then(setOpen, () => undefined)
  }, [])
  useEffect(() => {
    if (isOpen) surveyShown().catch(() => undefined)
  }, [isOpen])
  return isOpen && <Feedback onRemoved={() => setOpen(false)} />
})

export default Menu
