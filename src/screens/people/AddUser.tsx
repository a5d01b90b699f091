import { Button, Menu } from '@mantine/core'
import { IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyClientCoordinatorEnabled } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { officeAccounts, officeAccountRoles, type OfficeRole } from '../../model/user/officeAccounts'
import { mayMakeSuperAdmins } from './lists'

function isOffered(role: OfficeRole) {
  if (role === 'superAdmin') return mayMakeSuperAdmins()
  return role !== 'clientcoordinator' || isPropertyEnabled(EPropertyClientCoordinatorEnabled, true)
}

/** A menu that adds an office user of the chosen role. */
export const AddUser = observer(function AddUser() {
  return (
    <Menu>
      <Menu.Target>
        <Button leftSection={<IconPlus size={18} />}>{t('people.user.add')}</Button>
      </Menu.Target>
      <Menu.Dropdown>
        {officeAccountRoles.filter(isOffered).map((role) => (
          <Menu.Item key={role} component="a" href={`#people/users/add/${role}`}>
            {t(officeAccounts[role].add)}
          </Menu.Item>
        ))}
      </Menu.Dropdown>
    </Menu>
  )
})
