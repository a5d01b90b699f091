import { connection } from '../common/connection'
import { pageEvents } from '../common/events'
import { t } from '../common/texts'
import { ask } from './dialog'

/**
 * Asks first if there is no network, because nobody can sign in again without it: an accidental tap would leave a carer
 * without the client's medicines.
 */
export async function logOut() {
  const action = t('login.logout')
  const question = { title: action, text: t('login.logout offline'), action, isDangerous: true }
  if (!connection.isOffline || (await ask(question))) pageEvents.fire('logout')
}
