import { TIME_DAY, TIME_HOUR } from '../src/common/constants'
import { fillPlaces } from '../src/common/texts'
import type { Text } from '../src/common/texts/types'
import type { Backend } from './backend'
import type { Account } from './people'
import { pageAddress } from './settings'

const texts = {
  pin: {
    en: '__organisation__: Your new PIN is __pin__. Log in on your phone at __page__ with the username __username__ (company code: __code__).',
    fi: '__organisation__: Uusi PIN-koodisi on __pin__. Käyttäjätunnuksesi on __username__. Kirjaudut puhelimella osoitteessa __page__ (yrityskoodi: __code__).',
  },
  'new pin': {
    en: '__organisation__: Set a new PIN for __username__ within an hour: __link__',
    fi: '__organisation__: Valitse uusi PIN-koodi tunnukselle __username__ tunnin kuluessa: __link__',
  },
  'new password': {
    en: '__organisation__: Set a new password for __username__ within an hour: __link__',
    fi: '__organisation__: Valitse uusi salasana tunnukselle __username__ tunnin kuluessa: __link__',
  },
  invitation: {
    en: '__organisation__: You can now log in as __username__. Set your password within 7 days: __link__',
    fi: '__organisation__: Voit nyt kirjautua tunnuksella __username__. Valitse salasanasi 7 päivän kuluessa: __link__',
  },
  'no number': { en: 'There is no mobile number', fi: 'Matkapuhelinnumero puuttuu' },
  'no address': { en: 'There is no email address', fi: 'Sähköpostiosoite puuttuu' },
} satisfies Record<string, Text>

/** Messages about people's accounts. They name the organisation and use its language, or they would look like fraud. */
export function letters({ organisation, outbox, sessions, settings, now }: Backend) {
  const textOf = (name: keyof typeof texts) => texts[name][organisation.record.country === 'FI' ? 'fi' : 'en']

  function textFor({ username }: Account, name: keyof typeof texts, values: Record<string, string>) {
    const { customerName } = organisation.record
    return fillPlaces(textOf(name), { organisation: customerName, username, ...values })
  }

  /** Always links to our own page, never to an address from a request. */
  const linkFor = (account: Account, path: string, lifetime: number) => {
    const key = sessions.makeKey(account.id, now() + lifetime)
    return `${pageAddress(settings, account.role === 'ROLE_CARER' ? 'phone' : '')}#${path}/${key}`
  }

  return {
    textOf,
    pinText(account: Account, pin: string) {
      const page = pageAddress(settings, 'phone')
      return textFor(account, 'pin', { pin, page, code: settings.companyCode ?? new URL(page).origin })
    },
    resetText: (account: Account) =>
      textFor(account, account.role === 'ROLE_CARER' ? 'new pin' : 'new password', {
        link: linkFor(account, 'rp', TIME_HOUR),
      }),
    /** By email, else by SMS. */
    invite(account: Account) {
      const { email, phonenumbers } = account.person!
      const text = textFor(account, 'invitation', { link: linkFor(account, 'rp/new', 7 * TIME_DAY) })
      outbox.add(email ? 'Email' : 'SMS', email || phonenumbers.phoneMobile, text)
    },
  }
}
