import { Button, Text } from '@mantine/core'
import { IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { isAdministrator } from '../../../common/signedIn'
import { t } from '../../../common/texts'
import { Medication, MedicationCollection } from '../../../model/medicine/Medication'
import { Empty } from '../../../ui/Loadable'
import { SearchField } from '../../../ui/SearchField'
import { DataTable, type Column } from '../../../ui/table'
import { useLoaded } from '../../../ui/useLoaded'
import { useRefresh } from '../../../ui/useRefresh'
import { useShared } from '../../../ui/useShared'
import { getStatusName, MedicationDialog } from './MedicationDialog'
import classes from './MedicationRegister.module.css'

/** The register from which clients' medicines are made. */
export const MedicationRegister = observer(function MedicationRegister() {
  const register = useLoaded('register', () => new MedicationCollection().fetch())
  const forms = useShared('medicationFormCollection')
  const [search, setSearch] = useState('')
  const [edited, setEdited] = useState<Medication | null>(null)
  useRefresh(() => edited || register.reload())
  const mayChange = isAdministrator()

  const columns: Column<Medication>[] = [
    {
      name: 'name',
      label: t('settings.medication.name'),
      value: (entry) => entry.getName(),
    },
    { name: 'strength', label: t('settings.medication.strength'), value: (entry) => entry.getStrength() },
    {
      name: 'form',
      label: t('settings.medication.form'),
      value: (entry) => forms.data?.[0].get(entry.getFormId())?.getLocalizedName(),
    },
    {
      name: 'ingredients',
      label: t('settings.medication.ingredients.label'),
      width: '32%',
      value: (entry) =>
        entry
          .getIngredients()
          .map((ingredient) => ingredient.getListingFormat())
          .join(', '),
    },
    {
      name: 'status',
      label: t('settings.medication.status'),
      // Only an unusual status is named.
      value: (entry) => (entry.getStatus() === 'ACTIVE' ? '' : getStatusName(entry.getStatus())),
    },
    {
      name: 'version',
      label: t('settings.medication.version'),
      width: 90,
      isNumber: true,
      value: (entry) => entry.getVersion(),
    },
  ]
  return (
    <div>
      <div className={classes.tools}>
        <SearchField label={t('settings.medication.search')} value={search} onChange={setSearch} />
        {mayChange ? (
          <Button
            ml="auto"
            leftSection={<IconPlus size={18} />}
            disabled={!register.data}
            onClick={() => setEdited(new Medication())}
          >
            {t('settings.medication.add medicine')}
          </Button>
        ) : (
          <Text ml="auto">{t('settings.medication.only admins')}</Text>
        )}
      </div>
      <DataTable
        of={{ ...register, data: register.data?.models }}
        columns={columns}
        keyOf={(entry) => entry.id!}
        search={search}
        order={{ column: 'name', isDescending: false }}
        onRowClick={mayChange ? setEdited : undefined}
        empty={<Empty>{t('settings.medication.no medicines')}</Empty>}
      />
      {edited && (
        <MedicationDialog
          entry={edited}
          onSaved={() => register.data?.add(edited)}
          onClose={() => setEdited(null)}
        />
      )}
    </div>
  )
})
