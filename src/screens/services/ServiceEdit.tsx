import { Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useMemo, useState } from 'react'
import { hashHistory } from '../../common/navigation/HashHistory'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { Service } from '../../model/service/Service'
import type { ServiceRecord } from '../../model/service/ServiceRecord'
import { Visit } from '../../model/visit/Visit'
import { Form } from '../../ui/form'
import { leaveEditor, PictureButton, RecordEditor, type Tab } from '../../ui/form/editor'
import { Loadable } from '../../ui/Loadable'
import { showSuccess } from '../../ui/toasts'
import { useLoaded } from '../../ui/useLoaded'
import { useShared } from '../../ui/useShared'
import { mayChangeSettings, needsName } from '../settings'
import { ServiceRow } from '../visit'
import { ElementList } from './ElementList'
import { ServicePicture } from './ServicePicture'
import classes from './services.module.css'

declare module '../../common/screenProps' {
  interface ScreenProps {
    serviceEdit: { id: string | undefined }
  }
}

/** A service in the catalogue, with what carers fill in for it. */
const ServiceEdit = observer(function ServiceEdit({ id }: { id: string | undefined }) {
  const service = useLoaded(id ?? 'new', async () =>
    id ? new Service({ id: Number(id) }).fetch() : new Service({ serviceElements: [] }),
  )
  const catalogue = useShared('serviceCollection')
  return (
    <Loadable of={catalogue}>
      {() => (
        <Loadable of={service}>
          {(record) =>
            mayChangeSettings() ? (
              <ServiceEditor service={record} />
            ) : (
              <div className={classes.page}>
                <ServicePreview record={record.attributes} />
              </div>
            )
          }
        </Loadable>
      )}
    </Loadable>
  )
})

/** Undefined once a colleague has deleted the service: old records still show it. */
async function readUnlessDeleted({ id }: Service) {
  const service = await new Service({ id }).fetch()
  return service.get('removed') ? undefined : service
}

const ServiceEditor = observer(function ServiceEditor({ service }: { service: Service }) {
  const [form] = useState(
    () => new Form(service, { checks: needsName, read: () => readUnlessDeleted(service) }),
  )
  const tab: Tab<ServiceRecord> = {
    name: 'general',
    label: t('services.service'),
    sections: [
      {
        fields: [
          { kind: 'text', path: 'nameEN', label: t('settings.name in English'), maxLength: 200 },
          { kind: 'text', path: 'nameFI', label: t('settings.name in Finnish'), maxLength: 200 },
        ],
      },
      {
        fields: [
          {
            kind: 'own',
            path: 'serviceElements',
            label: t('services.edit.elements'),
            isWide: true,
            draw: () => (
              <div className={classes.columns}>
                <ElementList
                  value={form.get('serviceElements') ?? []}
                  onChange={(elements) => form.set('serviceElements', elements)}
                />
                <Preview form={form} />
              </div>
            ),
          },
        ],
      },
    ],
  }

  function leave(isDone: boolean) {
    vl.serviceCollection?.markFetchingRequired()
    showSuccess(t('general.save successful'))
    if (isDone) hashHistory.back()
  }

  return (
    <RecordEditor
      form={form}
      tabs={[tab]}
      title={service.getLocalizedName() || t('services.edit.add')}
      picture={
        <PictureButton
          kind="services"
          record={service}
          draw={(chosen) => <ServicePicture service={service} size={40} chosen={chosen} />}
        />
      }
      trail={[{ label: t('services.services'), to: '#services' }]}
      onSaved={leave}
      onCancel={() => void leaveEditor()}
    />
  )
})

/** Shows the service as it will be once it is saved. */
const Preview = observer(function Preview({ form }: { form: Form<Service> }) {
  const record: ServiceRecord = {
    id: form.record.id,
    category: form.get('category'),
    nameEN: form.get('nameEN'),
    nameFI: form.get('nameFI'),
    hasImage: form.record.isHasImage(),
    serviceElements: form.get('serviceElements'),
  }
  return <ServicePreview record={record} />
})

/** Shows the service as on a visit without any records yet. */
const ServicePreview = observer(function ServicePreview({ record }: { record: ServiceRecord }) {
  const { service, visit } = useMemo(() => {
    const serviceElements = (record.serviceElements ?? [])
      .filter(({ removed }) => !removed)
      // An element that isn't stored yet gets its id from its position.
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

export default ServiceEdit
