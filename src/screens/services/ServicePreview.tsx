import { Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import { t } from '../../common/texts'
import { Service } from '../../model/service/Service'
import type { ServiceRecord } from '../../model/service/ServiceRecord'
import { Visit } from '../../model/visit/Visit'
import { ServiceRow } from '../visit'
import classes from './services.module.css'

/** The service on a visit where nothing is recorded yet. */
export const ServicePreview = observer(function ServicePreview({ record }: { record: ServiceRecord }) {
  const { service, visit } = useMemo(() => {
    const serviceElements = (record.serviceElements ?? [])
      .filter(({ removed }) => !removed)
      // What is not stored yet is told apart by its place.
      .map((element, place) => ({ ...element, id: element.id ?? -1 - place }))
    return { service: new Service({ ...record, serviceElements }), visit: new Visit() }
  }, [record])
  return (
    <div className={classes.preview}>
      <Text size="sm" c="dimmed">
        {t('services.edit.preview')}
      </Text>
      <div inert>
        <ServiceRow service={service} visit={visit} client={null} isReadOnly={false} />
      </div>
    </div>
  )
})
