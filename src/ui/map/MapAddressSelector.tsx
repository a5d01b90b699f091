import { Group, Text } from '@mantine/core'
import { IconExclamationCircle, IconMapPin } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { checkForNullCoords } from '../../common/places'
import { t } from '../../common/texts'
import { MapArea } from './MapArea'
import { MapMarker } from './MapMarker'
import type { Place } from './mapContext'

interface MapAddressSelectorProps {
  /** Without a place there is no pin until an address is found. */
  latitude?: number | null
  longitude?: number | null
  /** Shown when the user clicks the pin. */
  markerContent?: string
  onMove: (place: Place) => void
}

/** Shows an address on a map, with a pin that the user can move. */
export const MapAddressSelector = observer(function MapAddressSelector({
  latitude,
  longitude,
  markerContent,
  onMove,
}: MapAddressSelectorProps) {
  const { zoom, ...centre } = checkForNullCoords({ latitude, longitude })
  return (
    <div>
      <MapArea label={t('clients.client location')} places={[centre]} zoom={zoom} height={260}>
        {latitude && longitude ? (
          <MapMarker
            title={t('clients.client location')}
            icon={<IconMapPin />}
            latitude={latitude}
            longitude={longitude}
            content={markerContent}
            onMove={onMove}
          />
        ) : null}
      </MapArea>
      <Group gap="xs" mt="xs" wrap="nowrap" c="dimmed">
        <IconExclamationCircle size={18} style={{ flexShrink: 0 }} />
        <Text fz="xs">{t('form.mapCheckWarning')}</Text>
      </Group>
    </div>
  )
})
