import { Button, Loader } from '@mantine/core'
import { IconMapPin } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { checkForNullCoords } from '../../../common/places'
import { inFinland } from '../../../common/properties'
import { t } from '../../../common/texts'
import type { Path } from '../../../model/paths'
import { MapAddressSelector } from '../../map'
import type { Field } from '../editor'
import type { Form } from '../Form'
import { AddressPlace } from './AddressPlace'

/** The fields of an address in the order of the organisation's country. Pass "" if the record is an address itself. */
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

/** The field that shows the address on a map. */
export const placeField = <A,>(place: AddressPlace) =>
  ({
    kind: 'own',
    path: place.at('latitude'),
    also: [place.at('longitude')],
    label: t('form.place on map'),
    isWide: true,
    draw: () => <AddressMap place={place} />,
  }) as unknown as Field<A>

/** The address on a map, with a pin that the user can move. Without a place, it has a button to set one by hand. */
const AddressMap = observer(function AddressMap({ place }: { place: AddressPlace }) {
  const { latitude, longitude, isSearching } = place
  const isPlaced = Boolean(latitude && longitude)
  return (
    <>
      <MapAddressSelector latitude={latitude} longitude={longitude} onMove={place.set} />
      {isSearching && <Loader size="xs" mt="sm" aria-label={t('general.loading')} />}
      {!isPlaced && !isSearching && (
        <Button
          mt="sm"
          variant="default"
          leftSection={<IconMapPin size={18} />}
          onClick={() => place.set(checkForNullCoords())}
        >
          {t('form.set place by hand')}
        </Button>
      )}
    </>
  )
})

/** Keeps the place on the map for an address in a form: `useAddressPlace(form, 'homeAddress')`. */
export function useAddressPlace(form: Form<any>, path: string) {
  const [place] = useState(() => new AddressPlace(form, path))
  useEffect(() => place.follow(), [place])
  return place
}
