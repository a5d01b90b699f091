import { runInAction } from 'mobx'
import { vl } from '../../common/vl'
import type { User } from '../../model/user/User'

/** Shows users changes to their own record at once, such as the name in the menu. */
export function tellSession(user: User<any>) {
  const { firstnames, lastname, phonenumbers, email, hasImage } = user.attributes
  const own = { firstnames, lastname, phonenumbers, email, hasImage }
  runInAction(() => vl.user.set(own, { fromBackend: true }))
  const stored = JSON.parse(localStorage.getItem('user') ?? '{}') as object
  localStorage.setItem('user', JSON.stringify({ ...stored, ...own }))
}
