import { Button, Loader } from '@mantine/core'
import { IconMapPin } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { checkForNullCoords } from '../../../common/places'
import { t } from '../../../common/texts'
import { MapAddressSelector } from '../../map'
import type { AddressPlace } from './AddressPlace'

/** Where the edited address lies, with a pin that can be moved; without a place, the way to set one by hand. */
export const AddressMap = observer(function AddressMap({ place }: { place: AddressPlace }) {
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
