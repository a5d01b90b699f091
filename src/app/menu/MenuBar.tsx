import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { EUserRoleCarer, EUserRoleContact } from '../../common/constants'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { Loadable } from '../../ui/Loadable'
import { useLoaded } from '../../ui/useLoaded'
import { screens } from '../screens'
import { MenuCarer } from './MenuCarer'
import { MobileMenu } from './MobileMenu'
import classes from './Menu.module.css'

declare module '../../common/screenProps' {
  interface ScreenProps {
    menu: NoProps
    menuContact: NoProps
  }
}

/** The bar at the top, depending on the user's role. The phone has only the carer's. */
export const MenuBar = observer(function MenuBar() {
  if (vl.phoneApp || vl.userRole === EUserRoleCarer)
    return (
      <>
        <MenuCarer />
        <MobileMenu />
      </>
    )
  return <OfficeBar name={vl.userRole === EUserRoleContact ? 'menuContact' : 'menu'} />
})

/** Lets keyboard users skip the menu. */
const SkipButton = observer(function SkipButton() {
  return (
    <Button className={classes.skip} onClick={() => document.getElementById('content')!.focus()}>
      {t('nav.skip menu')}
    </Button>
  )
})

const OfficeBar = observer(function OfficeBar({ name }: { name: 'menu' | 'menuContact' }) {
  const bar = useLoaded(name, () => screens[name]!())
  return (
    <>
      <SkipButton />
      <Loadable of={bar} loading={<div className={classes.top} />}>
        {({ default: Bar }) => <Bar />}
      </Loadable>
    </>
  )
})
