import { t } from '../../common/texts'
import type { User } from '../../model/user/User'
import type { Form } from '../../ui/form'

const decisive = ['enabled', 'username', 'email', 'phonenumbers.phoneMobile']

/** Whether somebody has no password yet only the back end knows: it invites those who may sign in to choose one. */
export function invitationHint(form: Pick<Form<User<any>>, 'draft' | 'isChanged'>) {
  const { draft } = form
  const to = (draft.get('email') || draft.get('phonenumbers.phoneMobile')) as string | null
  const mayGo = draft.isNew() || decisive.some((path) => form.isChanged(path))
  return to && mayGo && draft.isEnabled() && !draft.get('password')
    ? t('people.invitation', { to })
    : undefined
}
