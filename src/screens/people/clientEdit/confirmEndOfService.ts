import { getDateEnd, getDateFromModelDateString, getDateString } from '../../../common/dates'
import { t } from '../../../common/texts'
import type { Client } from '../../../model/client/Client'
import { getVisitsAfterService } from '../../../model/visit/leftBehind'
import type { Form } from '../../../ui/form'
import { confirmLeaving, nameOfCarer } from '../confirmLeaving'

const path = 'clientServiceInformation.serviceEndDate'

/** The end of the service that the user has set and that can be saved: the last moment of its day. */
export function getNewEndOfService(form: Form<Client>) {
  const end = form.get(path) as number | string | null
  if (!end || !form.isChanged(path) || form.draft.isNew() || form.draft.validate()) return null
  return getDateEnd(typeof end === 'string' ? getDateFromModelDateString(end)! : end)
}

export async function confirmEndOfService(client: Client, end: Date) {
  const { allocated, begun } = await getVisitsAfterService(client.id!, end)
  const count = allocated.length
  return confirmLeaving({
    title: t('people.client.end service question'),
    action: t('people.client.end service'),
    released: count ? t('people.client.visits released', { count, date: getDateString(end) }) : null,
    begun,
    nameOf: nameOfCarer,
  })
}
