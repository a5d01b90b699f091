import { observer } from 'mobx-react-lite'
import { useShared } from '../../ui/useShared'

/** A user's name, or "-" if there is no such user. Empty until the names have loaded. */
export const UserName = observer(function UserName({ id }: { id: number | string | null }) {
  const users = useShared('userCollection').data?.[0]
  return <span>{users && (users.get(id)?.getFullName() ?? '-')}</span>
})
