import { observer } from 'mobx-react-lite'
import { getDateString, getMonthAndYearFromDate } from '../../../common/dates'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Client } from '../../../model/client/Client'
import { PersonAvatar } from '../../../ui/PersonAvatar'
import { SheetFoot } from '../../../ui/SheetFoot'
import classes from './emar.module.css'

/** Says on paper whose record this is, and for which month. */
export const UserPrintView = observer(function UserPrintView({
  user,
  currentDay,
}: {
  user: Client
  currentDay: Date
}) {
  const dateOfBirth = user.get('dateOfBirth')
  const born = dateOfBirth ? getDateString(dateOfBirth) : '-'
  const month = getMonthAndYearFromDate(currentDay)
  const allergies = user.get('allergies').map(({ nameEN, nameFI }) => nameEN || nameFI)
  const values = [
    [t('form.name'), user.getFullName()],
    [t('clients.date of birth'), born],
    [t('clients.allergies'), allergies.join(', ') || 'Not known'],
    [
      t('clients.clientHealthInformation.medicineDrugStore'),
      user.get('clientHealthInformation.medicineDrugStore') || '-',
    ],
  ]
  return (
    <header className={classes.clientPrintView}>
      <SheetFoot of={[user.getFullName(), born, t('clients.emar.label'), month]} />
      <div>
        <span>{vl.settings().get('customerName')}</span>
        <strong>{t('clients.emar.label')}</strong>
        <span>{month}</span>
      </div>
      <div>
        <PersonAvatar kind="clients" person={user.attributes} size={56} />
        {values.map(([label, value]) => (
          <dl key={label}>
            <dt>{label}:</dt>
            <dd>{value}</dd>
          </dl>
        ))}
      </div>
    </header>
  )
})
