import { observer } from 'mobx-react-lite'
import { runInAction } from 'mobx'
import { t } from '../../../common/texts'
import type { Visit } from '../../../model/visit/Visit'
import type { Form } from '../../../ui/form'
import { TokenPicker } from '../../../ui/select'
import { useShared } from '../../../ui/useShared'
import { ServiceIcon } from '../../day'
import classes from './VisitSlotEditView.module.css'

/** Adds and removes services or certifications one by one, so that the visit keeps the order of the catalogue. */
function change(before: number[], after: number[], add: (id: number) => void, remove: (id: number) => void) {
  runInAction(() => {
    before.filter((id) => !after.includes(id)).forEach(remove)
    after.filter((id) => !before.includes(id)).forEach(add)
  })
}

export const ServicesField = observer(function ServicesField({ form }: { form: Form<Visit> }) {
  const { data: [services] = [] } = useShared('serviceCollection')
  const { draft } = form
  const chosen = form.get('services') ?? []
  return (
    <TokenPicker
      label={t('services.services')}
      {...form.field('services', {
        show: (ids) => (ids as number[]).map((id) => services?.get(id)?.getLocalizedName()).join(', '),
      })}
      // A deleted service stays on the visits that have it.
      choices={[
        ...new Set([...(services?.models ?? []), ...chosen.flatMap((id) => services?.get(id) ?? [])]),
      ].map((service) => ({ value: service.id!, label: service.getLocalizedName() ?? '' }))}
      drawToken={({ value, label }) => (
        <span className={classes.service}>
          <ServiceIcon service={services?.get(value)} />
          {label}
        </span>
      )}
      value={chosen}
      onChange={(ids) =>
        change(
          chosen,
          ids,
          (id) => draft.addService(id),
          (id) => draft.removeService(id),
        )
      }
    />
  )
})

/** The certifications that the visit's carers need. */
export const CertificationsField = observer(function CertificationsField({ form }: { form: Form<Visit> }) {
  const { data: [certifications] = [] } = useShared('compliancesCollection')
  const { draft } = form
  const chosen = form.get('requiredCompliances') ?? []
  return (
    <TokenPicker
      label={t('nurses.certifications.required certification')}
      {...form.field('requiredCompliances', {
        show: (ids) => (ids as number[]).map((id) => certifications?.get(id)?.getName()).join(', '),
      })}
      choices={(certifications?.models ?? [])
        .filter((one) => !one.isDeleted() || chosen.includes(one.id!))
        .map((one) => ({ value: one.id!, label: one.getName() ?? '' }))}
      value={chosen}
      onChange={(ids) =>
        change(
          chosen,
          ids,
          (id) => draft.addCompliance(id),
          (id) => draft.removeCompliance(id),
        )
      }
    />
  )
})
