import { Button, Drawer, UnstyledButton } from '@mantine/core'
import { IconChevronRight, IconExternalLink } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { errorToastLines } from '../../common/errors'
import { globalChannel } from '../../common/events'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { trackError } from '../../platform/crashReports'
import { openOutside } from '../../platform/links'
import { logOut } from '../../ui/logOut'
import { showModal } from '../../ui/regions'
import { showError } from '../../ui/toasts'
import { usePageMark } from '../../ui/usePageMark'
import { carerEntries } from './carerEntries'
import { entriesFor, getCustomLinks, isEntry, type MenuEntry } from './entries'
import classes from './MobileMenu.module.css'
import { closeMenu, followHistory, isMenuOpen, toggleMenu } from './sideMenu'

declare module '../../common/events' {
  interface MenuEvents {
    'mobile:menu': []
  }
}

async function openFeedback() {
  try {
    const { Feedback } = await import('../../screens/signin')
    const close = showModal(<Feedback onRemoved={() => close()} />, 'feedback')
  } catch (error) {
    trackError(error)
    showError(errorToastLines(error).join('. '))
  }
}

async function choose({ id, to }: MenuEntry) {
  await closeMenu()
  if (to !== undefined) await vl.router?.navigate(to, { trigger: true })
  else if (id === 'feedback') await openFeedback()
  else await logOut()
}

/** The carer's side menu. It slides in from the right over the screen. */
export const MobileMenu = observer(function MobileMenu() {
  usePageMark('menu', isMenuOpen())
  useEffect(followHistory, [])
  useEffect(() => globalChannel.on('mobile:menu', toggleMenu), [])
  return (
    <Drawer
      opened={isMenuOpen()}
      onClose={() => void closeMenu()}
      size="min(320px, 85vw)"
      padding={0}
      withCloseButton={false}
      classNames={{ content: classes.menu }}
      styles={{ content: { border: 0 } }}
      attributes={{ content: { 'aria-label': t('nav.menu') } }}
    >
      <UnstyledButton className={classes.header} aria-label={t('functions.close')} onClick={closeMenu}>
        <IconChevronRight size={28} />
      </UnstyledButton>
      <nav className={classes.entries}>
        {entriesFor(carerEntries, vl.userRole).map((entry) =>
          isEntry(entry) ? <Entry key={entry.id} entry={entry} /> : <CustomLinks key={entry.id} />,
        )}
      </nav>
    </Drawer>
  )
})

const Entry = observer(function Entry({ entry }: { entry: MenuEntry }) {
  const { id, label, icon: Icon } = entry
  if (id === 'emergencyMsg')
    return (
      <div className={classes.emergency}>
        <Button color="red" onClick={() => choose(entry)}>
          {t(label)}
        </Button>
      </div>
    )
  return (
    <UnstyledButton className={classes.entry} onClick={() => choose(entry)}>
      {Icon && <Icon size={24} aria-hidden />}
      {t(label)}
    </UnstyledButton>
  )
})

const CustomLinks = observer(function CustomLinks() {
  return getCustomLinks().map(({ name, address }, place) => (
    <UnstyledButton key={place} className={classes.entry} onClick={() => openOutside(address)}>
      <IconExternalLink size={24} aria-hidden />
      {name}
    </UnstyledButton>
  ))
})
