import { localizedName } from '../../common/localizedName'
import { sameId } from '../../common/sameId'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'

/** The name of a visit location that isn't a client's home. */
export function getCustomAddressName(id: number | string | null | undefined) {
  if (id == null) return '-'
  if (sameId(id, vl.settings().get('companyAddress')?.id)) return t('form.schedule.locations.office address')
  const place = vl.customVisitLocationCollection?.get(id)
  return (place && localizedName(place.get('nameFI'), place.get('nameEN'))) || '-'
}
