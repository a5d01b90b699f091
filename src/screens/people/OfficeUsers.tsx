import { Paper, Switch, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../common/texts'
import { SearchField } from '../../ui/SearchField'
import { DataTable } from '../../ui/table'
import { useFreshLists } from '../../ui/useFreshLists'
import { useShared } from '../../ui/useShared'
import { AddUser } from './AddUser'
import { userList } from './lists'
import classes from './people.module.css'

const officeUsers = ['userCollection'] as const

/** The list of office users, for roles that see no clients and carers. */
export const OfficeUsers = observer(function OfficeUsers() {
  const users = useShared('userCollection')
  useFreshLists(officeUsers)
  const [search, setSearch] = useState('')
  const [withFormer, setWithFormer] = useState(false)
  const list = userList()
  return (
    <div className={classes.page}>
      <Paper>
        <div className={classes.head}>
          <Title order={1} size="h2" className={classes.title}>
            {list.label}
          </Title>
          <AddUser />
        </div>
        <div className={`${classes.tools} doNotPrint`}>
          <SearchField
            className={classes.search}
            label={t('people.find by')}
            value={search}
            onChange={setSearch}
          />
          <Switch
            label={list.showFormer}
            checked={withFormer}
            onChange={({ currentTarget }) => setWithFormer(currentTarget.checked)}
          />
        </div>
        <DataTable
          of={{
            ...users,
            data: users.data && list.rows().filter((user) => withFormer || !list.isFormer(user)),
          }}
          columns={list.columns}
          keyOf={(user) => user.id!}
          search={search}
          order={{ column: 'name', isDescending: false }}
          linkOf={list.address}
        />
      </Paper>
    </div>
  )
})
