import { observer } from 'mobx-react-lite'
import { useShared } from '../../ui/useShared'

/** The name of somebody of the organisation, "-" for nobody; nothing until the names are there. */
export const UserName = observer(function UserName({ id }: { id: number | string | null }) {
  const users = useShared('userCollection').data?.[0]
  return <span>{users && (users.get(id)?.getFullName() ?? '-')}</span>
})
