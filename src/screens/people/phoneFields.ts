import { toInternational } from '../../common/phoneNumbers'
import { t } from '../../common/texts'
import type { UserRecord } from '../../model/user/UserRecord'
import type { Field } from '../../ui/form/editor'

/** Messages go to the mobile number. */
export const phoneFields = () =>
  [
    {
      kind: 'text',
      path: 'phonenumbers.phoneMobile',
      label: t('people.contact.mobile'),
      tidy: toInternational,
    },
    { kind: 'text', path: 'phonenumbers.phoneHome', label: t('people.contact.home') },
    { kind: 'text', path: 'phonenumbers.phoneWork', label: t('people.contact.work') },
  ] as const satisfies Field<UserRecord>[]
