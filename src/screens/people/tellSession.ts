import { runInAction } from 'mobx'
import { vl } from '../../common/vl'
import type { User } from '../../model/user/User'

/** Who changes the own record sees it at once: the menu shows the name. */
export function tellSession(user: User<any>) {
  const { firstnames, lastname, phonenumbers, email, hasImage } = user.attributes
  const own = { firstnames, lastname, phonenumbers, email, hasImage }
  runInAction(() => vl.user.set(own, { fromBackend: true }))
  const stored = JSON.parse(localStorage.getItem('user') ?? '{}') as object
  localStorage.setItem('user', JSON.stringify({ ...stored, ...own }))
}
