import { inFinland } from '../../../common/properties'
import { t } from '../../../common/texts'
import type { Path } from '../../../model/paths'
import type { Field } from '../editor'
import { AddressMap } from './AddressMap'
import type { AddressPlace } from './AddressPlace'

/** The fields of an address in the order of the organisation's country; with "" the record itself holds them. */
export function addressFields<A>(path: '' | Path<A>): Field<A>[] {
  const within = path && `${path}.`
  const at = (part: string, label: string) => ({ kind: 'text', path: within + part, label })
  const road = at('addressRoad', t('form.addressRoad'))
  const code = at('addressPostalCode', t('form.addressPostalCode'))
  const town = at('addressPostOffice', t('form.addressPostOffice'))
  const fields = inFinland()
    ? [road, code, town]
    : [road, at('address2', t('form.address2')), town, at('state', t('form.state')), code]
  return fields as unknown as Field<A>[]
}

/** Where the address lies. */
export const placeField = <A,>(place: AddressPlace) =>
  ({
    kind: 'own',
    path: place.at('latitude'),
    also: [place.at('longitude')],
    label: t('form.place on map'),
    isWide: true,
    draw: () => <AddressMap place={place} />,
  }) as unknown as Field<A>
