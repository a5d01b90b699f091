import { Loader } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { regions } from '../../ui/regions'
import { LoginInfo } from './LoginInfo'
import classes from './Menu.module.css'

/** The bar of a client's contact. */
const MenuContact = observer(function MenuContact() {
  return (
    <header id="topMenu" className={`${classes.top} doNotPrint`}>
      <a href="#" className={classes.brand}>
        Velmora
      </a>
      {regions.isLoading && <Loader color="white" size="xs" aria-label={t('general.loading')} />}
      <div className={classes.tools}>
        <LoginInfo />
      </div>
    </header>
  )
})

export default MenuContact
