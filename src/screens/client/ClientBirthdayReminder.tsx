import { IconHeart } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { getOrdinal } from '../../common/strings'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import { getNextBirthday } from './birthday'
import { InfoRow } from './InfoRow'

const daysAhead = 7

/** Announces a client's birthday, starting a week before. */
export const ClientBirthdayReminder = observer(function ClientBirthdayReminder({
  client,
}: {
  client: Client
}) {
  const dateOfBirth = client.getDateOfBirth()
  if (dateOfBirth == null) return null
  const { days, years } = getNextBirthday(dateOfBirth)
  if (days > daysAhead) return null
  return (
    <InfoRow icon={<IconHeart size={22} />}>
      {days === 0
        ? t('clients.birthday.birthday is today', { ordinal: getOrdinal(years), age: years })
        : t('clients.birthday.birthday in days', {
            firstnames: client.getFirstnames(),
            age: years,
            days,
            count: days,
          })}
    </InfoRow>
  )
})
