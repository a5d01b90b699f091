import { NativeSelect } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import type { Visit } from '../../../model/visit/Visit'
import { getServices } from '../../../offline/ServiceFactory'
import { useLoaded } from '../../../ui/useLoaded'
import type { VisitProcess } from '../VisitProcess'
import { getServicesToAdd } from '../visitRules'

/** Adds a service that was not planned. Its row appears among the others and is scrolled into view. */
export const AddService = observer(function AddService({
  process,
  visit,
}: {
  process: VisitProcess
  visit: Visit
}) {
  const { data = [] } = useLoaded('services', getServices)

  async function add(id: number) {
    await process.addService(id)
    if (visit.hasService(id)) document.getElementById(`sid${id}`)?.scrollIntoView({ block: 'center' })
  }

  return (
    <NativeSelect
      size="lg"
      label={t('services.add service')}
      value=""
      disabled={process.state !== 'ready'}
      onChange={(event) => event.currentTarget.value && void add(Number(event.currentTarget.value))}
      data={[
        { value: '', label: t('form.select') },
        ...getServicesToAdd(visit, data).map((service) => ({
          value: String(service.id),
          label: service.getLocalizedName() ?? '',
        })),
      ]}
    />
  )
})
