import { t } from '../../common/texts'
import type { User } from '../../model/user/User'
import type { Form } from '../../ui/form'

const decisive = ['enabled', 'username', 'email', 'phonenumbers.phoneMobile']

/**
 * Tells the user that saving may send an invitation. Only the back end knows who has no password yet, and invites them
 * if they may sign in.
 */
export function invitationHint(form: Pick<Form<User<any>>, 'draft' | 'isChanged'>) {
  const { draft } = form
  const to = (draft.get('email') || draft.get('phonenumbers.phoneMobile')) as string | null
  const mayGo = draft.isNew() || decisive.some((path) => form.isChanged(path))
  return to && mayGo && draft.isEnabled() && !draft.get('password')
    ? t('people.invitation', { to })
    : undefined
}
