import { Avatar, UnstyledButton } from '@mantine/core'
import { IconAlertTriangleFilled, IconClipboardList, IconExclamationCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, type ReactNode } from 'react'
import { now } from '../../common/clock'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import {
  EServiceElementUiTypeCheckbox,
  EServiceElementUiTypeMedicinelist,
} from '../../model/service/constants'
import type { Service } from '../../model/service/Service'
import type { Visit } from '../../model/visit/Visit'
import { usePicture } from '../../ui/usePicture'
import { getElementRow } from './elements'
import { TickBox } from './elements/Tick'
import { getServiceDescriptions } from './getServiceDescriptions'
import { isServiceComplete } from './isServiceComplete'
import classes from './ServiceRow.module.css'
import { getServiceValue, getShownElements, setServiceValue } from './serviceValues'

export interface ServiceRowProps {
  service: Service
  visit: Visit
  client: Client | null
  isReadOnly: boolean
}

/**
 * One service of a visit with everything that is recorded for it. Changes go into the visit at once; the screen saves the visit.
 */
export const ServiceRow = observer(function ServiceRow(props: ServiceRowProps) {
  const { service, visit, client } = props
  const elements = getShownElements(service, visit)
  const isCompact = elements.length === 1 && elements[0]!.get('uiType') === EServiceElementUiTypeCheckbox
  const shown = isCompact ? [] : elements.filter((element) => getElementRow(element.get('uiType')))
  const hasMedicines = shown.some((element) => element.get('uiType') === EServiceElementUiTypeMedicinelist)
  return (
    <section
      id={`sid${service.id}`}
      className={classes.service}
      data-complete={isServiceComplete(service, visit) || undefined}
    >
      {isCompact ? (
        <CompactService {...props} elementId={elements[0]!.id!} />
      ) : (
        <div className={classes.content}>
          {hasMedicines && (
            <div className={classes.warning}>
              <IconAlertTriangleFilled size={22} />
              <span>{t('services.medicine warning')}</span>
            </div>
          )}
          <Title service={service} />
          <Descriptions client={client} service={service} />
          {shown.map((element) => {
            const ElementRow = getElementRow(element.get('uiType'))!
            return <ElementRow key={element.id} {...props} element={element} />
          })}
        </div>
      )}
    </section>
  )
})

/** A service that is just done or not: a tap anywhere on it ticks it. */
const CompactService = observer(function CompactService({
  service,
  visit,
  client,
  isReadOnly,
  elementId: id,
}: ServiceRowProps & { elementId: number }) {
  const isTicked = visit.getServiceValuesForElementId(id)[0]?.getBoolValue() ?? false
  useEffect(() => {
    const value = getServiceValue(visit, id)
    if (!value.get('timestamp')) value.set('timestamp', now())
  }, [visit, id])
  return (
    <UnstyledButton
      className={classes.content}
      role="checkbox"
      aria-checked={isTicked}
      disabled={isReadOnly}
      onClick={() => setServiceValue(visit, id, isTicked ? '0' : '1')}
    >
      <Title service={service}>
        <TickBox isTicked={isTicked} isReadOnly={isReadOnly} />
      </Title>
      <Descriptions client={client} service={service} />
    </UnstyledButton>
  )
})

/** The colours come from the style sheet. */
const plain = () => ({ root: { '--avatar-bg': 'transparent', '--avatar-color': 'inherit' } })

const Title = observer(function Title({ service, children }: { service: Service; children?: ReactNode }) {
  // The day list has already loaded this picture, so it is there without network too.
  const picture = usePicture(service.isHasImage() ? `services/${service.id}/imageThumb` : null)
  return (
    <span className={classes.title}>
      <Avatar className={classes.picture} src={picture} alt="" radius="md" size={36} vars={plain} aria-hidden>
        <IconClipboardList size={24} />
      </Avatar>
      <span className={classes.name}>{service.getLocalizedName()}</span>
      {children}
    </span>
  )
})

/** How this client wants the service done. */
const Descriptions = observer(function Descriptions({
  client,
  service,
}: {
  client: Client | null
  service: Service
}) {
  return (client ? getServiceDescriptions(client, service.id) : []).map((description, index) => (
    <span key={index} className={classes.description}>
      {note(description)}
    </span>
  ))
})

const note = (text: string) => (
  <>
    <IconExclamationCircle size={22} />
    <span>{text}</span>
  </>
)
