import { observer } from 'mobx-react-lite'
import { localizedName } from '../../../common/localizedName'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { AddressRecord, NamedAddressRecord } from '../../../model/address/AddressRecord'
import { DropDownPicker } from '../../../ui/select'

interface StartPlaceProps {
  label: string
  home: AddressRecord
  value: NamedAddressRecord | null
  onChange: (place: NamedAddressRecord | null) => void
}

/** The place where a carer's day begins: the office, home, or one of the places that the organisation has named. */
export const StartPlace = observer(function StartPlace({ label, home, value, onChange }: StartPlaceProps) {
  const office = vl.settings().get('companyAddress')
  // A named place can have the same id as another address.
  const isNamed = Boolean(value?.nameEN || value?.nameFI)
  const offered = (vl.customCarerDayStartLocationCollection?.models ?? []).map(({ attributes }) => attributes)
  // Carers who start at a deleted place keep it.
  const isGone = isNamed && !offered.some(({ id }) => id === value!.id)
  const named = isGone ? [...offered, value!] : offered
  const places = [
    // Home has no id before the first save.
    { id: 'home', name: t('people.carer.home'), place: home },
    ...(office.id
      ? [{ id: 'office', name: t('form.schedule.locations.office address'), place: office }]
      : []),
    ...named.map((place) => ({
      id: String(place.id),
      name: localizedName(place.nameFI, place.nameEN) ?? '',
      place,
    })),
  ]
  const unnamed = value?.id && value.id === office.id ? 'office' : 'home'
  const chosen = value && (isNamed ? String(value.id) : unnamed)
  return (
    <DropDownPicker
      data-path="startAddress.chosen"
      aria-label={label}
      clearable
      collection={places}
      optionFormatter={({ name }) => name}
      value={chosen}
      onChange={(id) => {
        const place = places.find((one) => one.id === id)?.place
        onChange(place ? { nameFI: '', nameEN: '', ...place } : null)
      }}
    />
  )
})
