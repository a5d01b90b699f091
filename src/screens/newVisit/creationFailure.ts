import { RequestError } from '../../common/http'
import { t } from '../../common/texts'
import { newVisitRefusals } from '../../model/visit/newVisitRefusals'

/** Why a visit or event was not created, a line for each reason. */
export function getCreationFailure(error: unknown) {
  const isOffline = error instanceof RequestError && error.status === 0 && !error.isPerhapsStored
  return isOffline
    ? [t('visits.connection error'), t('general.network connection lost')]
    : newVisitRefusals(error)
}
