import type { PreferenceRecord } from '../../src/model/settings/SettingsRecord'
import type { Backend } from '../backend'
import { asText, kept, readFields } from '../fields'
import { forbidden, illegal, unknown } from '../refusal'
import { all } from '../roles'
import { idFrom, text } from '../wire'

type StoredPreference = PreferenceRecord & { id: number; user: number }

/** What users want remembered: each has their own, one for each name. */
export function preferences({ route, store }: Backend) {
  const table = store.table<StoredPreference>('preferences', {
    user: (preference) => preference.user,
    name: (preference) => preference.name,
  })
  const answer = ({ id, name, type, value }: StoredPreference): PreferenceRecord => ({
    id,
    name,
    type,
    value,
  })
  const asLongText = (value: unknown) => text(value, 1_000_000)
  const read = (body: unknown, stored: Omit<StoredPreference, 'id'>) => {
    const preference = readFields(body, stored, { name: asText, type: asText, value: asLongText, user: kept })
    if (!preference.name) throw illegal('A preference needs a name')
    return preference
  }

  route('GET', 'prefs', all, ({ person }) => table.where('user = ?', person.id).map(answer))

  route('POST', 'prefs', all, ({ body, person }) => {
    const preference = read(body, { name: '', type: '', value: '', user: person.id })
    const present = table.where('user = ? and name = ?', person.id, preference.name)[0]
    return answer(present ? table.update({ ...preference, id: present.id }) : table.insert(preference))
  })

  route('PUT', 'prefs/:id', all, ({ body, params, person }) => {
    const stored = table.get(idFrom(params.id))
    if (!stored) throw unknown(2000, 'There is no such preference')
    if (stored.user !== person.id) throw forbidden()
    return answer(table.update(read(body, stored) as StoredPreference))
  })
}
