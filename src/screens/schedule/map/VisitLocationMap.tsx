import { Anchor, Group, Text } from '@mantine/core'
import { IconCheck, IconHome, IconPlayerPlayFilled } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { EUserRoleCarer } from '../../../common/constants'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { getClientSummaries } from '../../../model/sharedData'
import type { Visit } from '../../../model/visit/Visit'
import { AlertArea } from '../../../ui/AlertArea'
import { Loadable } from '../../../ui/Loadable'
import { MapArea, MapCircle, MapMarker } from '../../../ui/map'
import { RichText } from '../../../ui/RichText'
import { useLoaded } from '../../../ui/useLoaded'
import classes from './VisitLocationMap.module.css'
import { getVisitPlaces, type VisitPlace } from './visitPlaces'

const kinds = ['visit', 'checkIn', 'checkOut'] as const
const looks = {
  visit: {
    text: 'visits.map.visit location',
    color: 'var(--vl-box-planned)',
    icon: <IconHome />,
    side: 'above',
  },
  checkIn: {
    text: 'visits.map.enter location',
    color: 'var(--vl-dot-started)',
    icon: <IconPlayerPlayFilled />,
    side: 'left',
  },
  checkOut: {
    text: 'visits.map.exit location',
    color: 'var(--vl-dot-ok)',
    icon: <IconCheck />,
    side: 'right',
  },
} as const

async function loadClient(id: number | null | undefined) {
  if (id == null) return null
  return (await getClientSummaries()).getOrFetch(id)
}

interface VisitLocationMapProps {
  visit: Visit
  /** Explains only the pins that are on the map. */
  hasShortLegend?: boolean
}

/** Where a visit should take place, and where the carer was at its start and end. */
export const VisitLocationMap = observer(function VisitLocationMap({
  visit,
  hasShortLegend = false,
}: VisitLocationMapProps) {
  const clientId = visit.getClientId()
  const client = useLoaded(clientId ?? 'none', () => loadClient(clientId))
  return (
    <Loadable of={client}>
      {(loaded) => (
        <PlacesOfVisit
          places={getVisitPlaces(visit, loaded)}
          clientId={clientId}
          hasShortLegend={hasShortLegend}
        />
      )}
    </Loadable>
  )
})

interface PlacesOfVisitProps extends Required<Omit<VisitLocationMapProps, 'visit'>> {
  places: VisitPlace[]
  clientId: number | null | undefined
}

const PlacesOfVisit = observer(function PlacesOfVisit({
  places,
  clientId,
  hasShortLegend,
}: PlacesOfVisitProps) {
  const explained = hasShortLegend ? places.map(({ kind }) => kind) : kinds
  const canEditAddress = clientId != null && vl.userRole !== EUserRoleCarer
  return (
    <>
      {places[0]?.kind !== 'visit' && (
        <AlertArea kind="warning">
          {canEditAddress ? (
            <RichText
              text="notifications.wrong location.no location"
              tags={{
                link: (words) => <Anchor href={`#people/clients/${clientId}/view/address`}>{words}</Anchor>,
              }}
            />
          ) : (
            t('notifications.wrong location.no location carer')
          )}
        </AlertArea>
      )}
      {places.length > 0 && (
        <>
          <MapArea label={t('visits.map.visit location')} places={places}>
            {places.map(({ kind, accuracy, ...place }) => {
              const { text, ...look } = looks[kind]
              return [
                accuracy > 0 && (
                  <MapCircle key={`${kind} area`} radius={accuracy} color={look.color} {...place} />
                ),
                <MapMarker key={kind} title={t(text)} {...look} {...place} />,
              ]
            })}
          </MapArea>
          <Group gap="lg" mt="sm">
            {explained.map((kind) => (
              <Group key={kind} gap="sm">
                <span className={classes.sign} style={{ background: looks[kind].color }}>
                  {looks[kind].icon}
                </span>
                <Text>{t(looks[kind].text)}</Text>
              </Group>
            ))}
          </Group>
        </>
      )}
    </>
  )
})
