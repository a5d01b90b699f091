import { Select } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { localizedName } from '../../../common/localizedName'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { NamedAddressRecord } from '../../../model/address/AddressRecord'
import { getCustomAddressName } from '../../../model/address/getCustomAddressName'
import type { Visit } from '../../../model/visit/Visit'
import type { Form } from '../../../ui/form'
import { useShared } from '../../../ui/useShared'

const path = 'taskType.visitPlannedLocation'
const atClient = 'null'

/** Where the visit takes place, if not at the client's address. */
export const VisitLocationField = observer(function VisitLocationField({ form }: { form: Form<Visit> }) {
  const { data: [named] = [] } = useShared('customVisitLocationCollection')
  const office = vl.settings().get('companyAddress') as NamedAddressRecord | undefined
  const place = form.get(path)
  const places = [
    ...(office?.latitude && office.longitude ? [office] : []),
    ...(named?.models ?? []).map((one) => one.toJSON()),
  ]
  // A place that the organisation no longer offers stays with its visits.
  if (place && !places.some(({ id }) => id === place.id)) places.push(place)
  const nameOf = (one: NamedAddressRecord) => {
    const name = getCustomAddressName(one.id)
    return name === '-' ? (localizedName(one.nameFI, one.nameEN) ?? '') || one.addressRoad || '-' : name
  }
  return (
    <Select
      label={t('form.schedule.visit location')}
      {...form.field(path, {
        show: (value) =>
          value ? nameOf(value as NamedAddressRecord) : t('form.schedule.locations.client address'),
      })}
      data={[
        { value: atClient, label: t('form.schedule.locations.client address') },
        ...places.map((one) => ({ value: String(one.id), label: nameOf(one) })),
      ]}
      value={place ? String(place.id) : atClient}
      onChange={(id) => form.set(path, places.find((one) => String(one.id) === id) ?? null)}
    />
  )
})
