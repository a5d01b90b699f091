import { Button, Menu } from '@mantine/core'
import { IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyClientCoordinatorEnabled } from '../../common/propertyNames'
import { t, type TextKey } from '../../common/texts'
import { mayMakeSuperAdmins } from './lists'

interface Level {
  /** The level's name in the address. */
  level: string
  label: TextKey
  isOffered?: () => boolean | null
}

const levels: Level[] = [
  { level: 'manager', label: 'nav.addUser' },
  {
    level: 'clientcoordinator',
    label: 'nav.addClientCoordinator',
    isOffered: () => isPropertyEnabled(EPropertyClientCoordinatorEnabled, true),
  },
  { level: 'enquiryAdmin', label: 'nav.addEnquiryAdmin' },
  { level: 'admin', label: 'nav.addAdmin' },
  { level: 'superAdmin', label: 'people.user.new super admin', isOffered: mayMakeSuperAdmins },
]

/** A menu that adds an office user of the chosen role. */
export const AddUser = observer(function AddUser() {
  return (
    <Menu>
      <Menu.Target>
        <Button leftSection={<IconPlus size={18} />}>{t('people.user.add')}</Button>
      </Menu.Target>
      <Menu.Dropdown>
        {levels
          .filter(({ isOffered }) => isOffered?.() ?? true)
          .map(({ level, label }) => (
            <Menu.Item key={level} component="a" href={`#people/users/add/${level}`}>
              {t(label)}
            </Menu.Item>
          ))}
      </Menu.Dropdown>
    </Menu>
  )
})
