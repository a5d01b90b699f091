import { Button, Paper, Title } from '@mantine/core'
import { IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Service } from '../../model/service/Service'
import { getElementName } from '../../model/service/ServiceElement'
import { ask } from '../../ui/dialog'
import { Empty } from '../../ui/Loadable'
import { DataTable, toolsColumn, type Column } from '../../ui/table'
import { useFreshLists } from '../../ui/useFreshLists'
import { useShared } from '../../ui/useShared'
import { mayChangeSettings } from '../settings'
import { inOrder } from './elementChanges'
import { ServicePicture } from './ServicePicture'
import classes from './services.module.css'

declare module '../../common/screenProps' {
  interface ScreenProps {
    services: NoProps
  }
}

const shown = ['serviceCollection'] as const

const askToRemove = (service: Service, reload: () => void) =>
  ask({
    title: t('settings.delete question', { name: service.getLocalizedName() }),
    text: t('settings.delete info'),
    action: t('functions.delete'),
    isDangerous: true,
    onAction: async () => {
      await service.destroy({ wait: true })
      // Old records still show the service, so load the list again, which marks it as deleted.
      vl.serviceCollection?.markFetchingRequired()
      reload()
    },
  })

/** The services that a visit can contain. */
const ServiceListView = observer(function ServiceListView() {
  const services = useShared('serviceCollection')
  useFreshLists(shown)
  const mayChange = mayChangeSettings()
  const columns: Column<Service>[] = [
    {
      name: 'name',
      label: t('settings.name'),
      value: (service) => service.getLocalizedName(),
      show: (service) => (
        <span className={classes.service}>
          <ServicePicture service={service} size={24} />
          {service.getLocalizedName()}
        </span>
      ),
      width: 280,
    },
    {
      name: 'elements',
      label: t('services.edit.elements'),
      value: (service) =>
        inOrder(service.get('serviceElements') ?? [])
          .map(getElementName)
          .filter(Boolean)
          .join(', '),
    },
  ]
  const tools = toolsColumn<Service>({
    nameOf: (service) => service.getLocalizedName() ?? '',
    onDelete: (service) => void askToRemove(service, services.reload),
  })
  return (
    <div className={classes.page}>
      <Paper>
        <div className={classes.head}>
          <Title order={1} size="h2">
            {t('services.services')}
          </Title>
          {mayChange && (
            <Button component="a" href="#services/add" leftSection={<IconPlus size={18} />}>
              {t('services.edit.add')}
            </Button>
          )}
        </div>
        <DataTable
          of={{ ...services, data: services.data && [...services.data[0]] }}
          columns={mayChange ? [...columns, tools] : columns}
          keyOf={(service) => service.id!}
          order={{ column: 'name', isDescending: false }}
          linkOf={(service) => `#services/${service.id}`}
          empty={<Empty>{t('services.edit.none')}</Empty>}
        />
      </Paper>
    </div>
  )
})

export default ServiceListView
