import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { genders } from '../../model/user/UserRecord'

export const genderOptions = () => genders.map((id) => ({ id, name: t(`form.genders.${id}`) }))

export const teamOptions = () =>
  (vl.teamCollection?.models ?? []).map((team) => ({ id: team.id!, name: team.getName() }))
