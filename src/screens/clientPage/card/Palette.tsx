import { Tabs } from '@mantine/core'
import { IconBan, IconStar, IconStarFilled } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { EUserRoleClientCoordinator } from '../../../common/constants'
import { reqres } from '../../../common/events'
import { getPropertyCsvValues } from '../../../common/properties'
import { EPropertyFilteredServices } from '../../../common/propertyNames'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Match } from '../../../model/client/carerMatch'
import type { Client } from '../../../model/client/Client'
import { VisitCountsForClientCollection } from '../../../model/visit/VisitCountsForClientCollection'
import { useDragArea } from '../../../ui/drag'
import { Loadable } from '../../../ui/Loadable'
import { PersonAvatar } from '../../../ui/PersonAvatar'
import { useLoaded } from '../../../ui/useLoaded'
import { useShared } from '../../../ui/useShared'
import { ServiceIcon } from '../../day'
import { inOrderOfMatch } from './carerMatches'
import classes from './card.module.css'

/** Services and carers that can be dragged onto the visits in the calendar. */
export const Palette = observer(function Palette({ client }: { client: Client }) {
  const area = useDragArea({
    pick(pressed) {
      const element = pressed.closest<HTMLElement>('[data-palette]')
      if (!element) return null
      const kind = element.dataset.palette as 'service' | 'carer'
      return { element, item: { kind, value: Number(element.dataset.id) } }
    },
  })
  const hasCarers = vl.userRole !== EUserRoleClientCoordinator
  return (
    <Tabs defaultValue="servicesMiniTab" className={classes.palette}>
      <Tabs.List grow>
        <Tabs.Tab value="servicesMiniTab">{t('services.service')}</Tabs.Tab>
        {hasCarers && <Tabs.Tab value="carersMiniTab">{t('people.carers')}</Tabs.Tab>}
      </Tabs.List>
      <div ref={area} className={classes.items} tabIndex={0}>
        <Tabs.Panel value="servicesMiniTab">
          <ServiceList />
        </Tabs.Panel>
        {hasCarers && (
          <Tabs.Panel value="carersMiniTab">
            <CarerList client={client} />
          </Tabs.Panel>
        )}
      </div>
    </Tabs>
  )
})

const ServiceList = observer(function ServiceList() {
  const lists = useShared('serviceCollection')
  const hidden = getPropertyCsvValues(EPropertyFilteredServices)
  return (
    <Loadable of={lists}>
      {([catalogue]) => {
        const services = catalogue.filter(({ id }) => !hidden.includes(String(id)))
        if (!services.length) return <p className={classes.none}>{t('visits.no services')}</p>
        return services.map((service) => (
          <div key={service.id} className={classes.item} data-palette="service" data-id={service.id}>
            <ServiceIcon service={service} />
            {service.getLocalizedName()}
          </div>
        ))
      }}
    </Loadable>
  )
})

const CarerList = observer(function CarerList({ client }: { client: Client }) {
  const lists = useShared('nurseCollection')
  const counts = useLoaded(client.id!, () =>
    new VisitCountsForClientCollection({ clientId: client.id! }).fetch(),
  )
  const team = reqres.request('menu:selectedTeam')
  return (
    <Loadable of={lists}>
      {([carers]) => (
        <Loadable of={counts}>
          {(visits) => {
            const inTeam = team ? carers.getActiveCarersForTeam(team) : []
            if (!inTeam.length) return <p className={classes.none}>{t('reports.monthly.no carers')}</p>
            return inOrderOfMatch(inTeam, client, visits).map(({ carer, match }) => (
              <div key={carer.id} className={classes.item} data-palette="carer" data-id={carer.id}>
                <PersonAvatar kind="nurses" person={carer.attributes} size={28} />
                <span className={classes.itemName}>{carers.getDistinctName(carer)}</span>
                <MatchGuide match={match} />
              </div>
            ))
          }}
        </Loadable>
      )}
    </Loadable>
  )
})

/** Three stars for a preferred carer, up to three for others, and a sign for a no-go carer. */
const MatchGuide = observer(function MatchGuide({ match }: { match: Match }) {
  if (match === 'unwanted')
    return <IconBan size={18} className={classes.unwanted} aria-label={t('clients.match.unwanted')} />
  const count = match === 'preferred' ? 3 : match
  const label = match === 'preferred' ? t('clients.match.preferred') : `${count}/3`
  return (
    <span
      className={classes.stars}
      data-preferred={match === 'preferred' || undefined}
      role="img"
      aria-label={label}
    >
      {[1, 2, 3].map((place) =>
        place <= count ? <IconStarFilled key={place} size={16} /> : <IconStar key={place} size={16} />,
      )}
    </span>
  )
})
