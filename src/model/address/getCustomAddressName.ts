import { localizedName } from '../../common/localizedName'
import { tenantSettings } from '../../common/properties'
import { sameId } from '../../common/sameId'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { AddressRecord } from './AddressRecord'

/** The name of a place of visits that is not at a client's. */
export function getCustomAddressName(id: number | string | null | undefined) {
  if (id == null) return '-'
  const company = tenantSettings()?.get('companyAddress') as AddressRecord | undefined
  if (sameId(id, company?.id)) return t('form.schedule.locations.office address')
  const place = vl.customVisitLocationCollection?.get(id)
  return (place && localizedName(place.get('nameFI'), place.get('nameEN'))) || '-'
}
