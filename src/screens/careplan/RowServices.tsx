import { ActionIcon, Tooltip } from '@mantine/core'
import { IconPencil, IconX } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getPropertyCsvValues } from '../../common/properties'
import { EPropertyFilteredServices } from '../../common/propertyNames'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import type { Service } from '../../model/service/Service'
import type { ServiceCollection } from '../../model/service/ServiceCollection'
import { DropDownPicker } from '../../ui/select'
import { ServiceIcon } from '../day'
import classes from './careplan.module.css'
import { getPath, isAdded, type RowsForm } from './rowPaths'
import { ServiceDescription } from './ServiceDescription'

interface RowServicesProps {
  form: RowsForm
  place: number
  services: ServiceCollection
  /** The template has no client, so its services can't be described. */
  client?: Client
  isReadOnly: boolean
}

/** The services that a category links to, in the catalogue's order. */
export const RowServices = observer(function RowServices({
  form,
  place,
  services,
  client,
  isReadOnly,
}: RowServicesProps) {
  const [described, setDescribed] = useState<Service | null>(null)
  const { value, onChange, ...field } = form.field(getPath(place, 'services'))
  const ids = (value as number[] | null) ?? []
  const listed = services.filter(({ id }) => ids.includes(id!))

  /** The first change also drops ids that are no longer in the catalogue. */
  const change = (isIn: (id: number) => boolean) =>
    onChange(services.filter(({ id }) => isIn(id!)).map(({ id }) => id!))

  return (
    <div>
      <div className={classes.label} {...(!isAdded(form, place) && field.labelProps)}>
        {t('clients.careplan.titles.services')}
      </div>
      {isReadOnly && !listed.length && '-'}
      {listed.map((service) => (
        <div key={service.id} className={classes.service}>
          <ServiceIcon service={service} />
          <span>{service.getLocalizedName()}</span>
          {!isReadOnly && (
            <>
              {client && (
                <Tooltip label={t('functions.edit')}>
                  <ActionIcon
                    size={28}
                    aria-label={`${t('functions.edit')}: ${service.getLocalizedName()}`}
                    onClick={() => setDescribed(service)}
                  >
                    <IconPencil size={18} />
                  </ActionIcon>
                </Tooltip>
              )}
              <Tooltip label={t('functions.remove')}>
                <ActionIcon
                  size={28}
                  aria-label={`${t('functions.remove')}: ${service.getLocalizedName()}`}
                  onClick={() => change((id) => id !== service.id && ids.includes(id))}
                >
                  <IconX size={18} />
                </ActionIcon>
              </Tooltip>
            </>
          )}
        </div>
      ))}
      {!isReadOnly && (
        <DropDownPicker
          data-path={field['data-path']}
          aria-label={t('clients.careplan.titles.services')}
          collection={services}
          optionFormatter={(service) => service.getLocalizedName() ?? ''}
          toFilterIds={[...getPropertyCsvValues(EPropertyFilteredServices), ...ids]}
          value={null}
          onChange={(added) => change((id) => id === added || ids.includes(id))}
        />
      )}
      {described && client && (
        <ServiceDescription client={client} service={described} onClose={() => setDescribed(null)} />
      )}
    </div>
  )
})
