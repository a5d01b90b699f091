import { ActionIcon, Button, Title, Tooltip } from '@mantine/core'
import { IconDeviceMobile, IconPaperclip, IconPlus, IconPrinter } from '@tabler/icons-react'
import { untracked } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo, useState } from 'react'
import { now } from '../../common/clock'
import { getDateString } from '../../common/dates'
import { vent } from '../../common/events'
import { getPropertyCsvValues } from '../../common/properties'
import { ESettingsHiddenClientFieldsMobile } from '../../common/propertyNames'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import { FileCollection } from '../../model/file/FileCollection'
import { getCount } from '../../model/medicine/countOn'
import { Medicine, MedicineCollection } from '../../model/medicine/Medicine'
import { medicineSlots } from '../../model/medicine/MedicineRecord'
import { Empty } from '../../ui/Loadable'
import { getCountText, getDosageText, getNameWithStrength, getPeriod } from '../../ui/medicine'
import { PrintHead } from '../../ui/PrintHead'
import { DataTable, type Column } from '../../ui/table'
import { useLoaded } from '../../ui/useLoaded'
import { useRefresh } from '../../ui/useRefresh'
import classes from './ClientMedicines.module.css'
import { inOrder } from './inOrder'
import { MedicineEditView } from './MedicineEditView'

/** All medicines of a client, including those that have ended. */
export const ClientMedicines = observer(function ClientMedicines({ client }: { client: Client }) {
  const clientId = client.id!
  const medicines = useLoaded(clientId, () => new MedicineCollection({ clientId }).fetch())
  const files = useLoaded(clientId, () =>
    new FileCollection({ location: 'medicine', personId: clientId }).fetch(),
  )
  // A file whose answer was lost may be stored.
  useEffect(() => vent.on('request:unclear', files.reload))
  const [edited, setEdited] = useState<Medicine | null>(null)
  useRefresh(() => edited || medicines.reload())
  const list = medicines.data
  // A changed medicine keeps its place, so that nobody has to look for it.
  const count = list?.length
  const rows = useMemo(() => list && untracked(() => inOrder(list.models.slice(0, count))), [list, count])
  const isOnPhone = !getPropertyCsvValues(ESettingsHiddenClientFieldsMobile).includes('Medicines')

  const labels = client.getMedicineLabels()
  const columns: Column<Medicine>[] = [
    {
      name: 'name',
      label: t('clients.medicines.medicine'),
      minWidth: 126,
      value: (medicine) => getNameWithStrength(medicine.getName(), medicine.getStrength()),
      show: (medicine) => (
        <span className={classes.whole} data-ended={medicine.isEnded() || undefined}>
          {getNameWithStrength(medicine.getName(), medicine.getStrength())}
          {medicine.isOptional() && <small>{t('clients.medicines.optional')}</small>}
        </span>
      ),
    },
    {
      name: 'dosage',
      label: t('clients.medicines.dosage'),
      minWidth: 120,
      value: ({ attributes }) => getDosageText(attributes, labels),
      show: ({ attributes }) => <div className={classes.whole}>{getDosageText(attributes, labels)}</div>,
    },
    ...medicineSlots.map((slot) => ({
      name: slot,
      label: t(`clients.medicines.${slot}`),
      width: 60,
      isNumber: true,
      value: ({ attributes }: Medicine) => getCount(attributes, slot) || null,
      show: ({ attributes }: Medicine) => getCountText(getCount(attributes, slot)),
    })),
    {
      name: 'additionalInfo',
      label: t('form.additionalInfo'),
      minWidth: 120,
      value: (medicine) => medicine.get('additionalInfo'),
      show: (medicine) => <div className={classes.whole}>{medicine.get('additionalInfo')}</div>,
    },
    {
      name: 'started',
      label: t('clients.medicines.active'),
      width: 112,
      value: (medicine) => medicine.getStarted(),
      show: (medicine) => <div className={classes.whole}>{getPeriod(medicine.attributes)}</div>,
    },
    {
      name: 'files',
      label: '',
      width: 42,
      isFixed: true,
      value: () => null,
      show: (medicine) =>
        files.data?.some((file) => file.get('medicineId') === medicine.id) && (
          <IconPaperclip size={18} className="doNotPrint" aria-label={t('form.files.label')} />
        ),
    },
  ]

  return (
    <div>
      <PrintHead client={client} title={`${t('clients.medicines.medicines')} - ${getDateString(now())}`} />
      <div className={`${classes.tools} doNotPrint`}>
        <Title order={2} size="h4">
          {t('clients.medicines.medicines')}
        </Title>
        {list && isOnPhone && (
          <Tooltip label={t('form.data available to carer')} position="right">
            <IconDeviceMobile size={18} aria-label={t('form.data available to carer')} />
          </Tooltip>
        )}
        <Button
          ml="auto"
          leftSection={<IconPlus size={18} />}
          disabled={!list}
          onClick={() => setEdited(new Medicine({ client_id: clientId }))}
        >
          {t('clients.medicines.add medicine')}
        </Button>
        <Tooltip label={t('functions.print')}>
          <ActionIcon aria-label={t('functions.print')} onClick={() => window.print()}>
            <IconPrinter />
          </ActionIcon>
        </Tooltip>
      </div>
      <div className={classes.list}>
        <DataTable
          of={{ ...medicines, data: rows }}
          failure={t('clients.medicines.fetch failed')}
          columns={columns}
          keyOf={(medicine) => medicine.id!}
          onRowClick={setEdited}
          empty={<Empty>{t('clients.medicines.none yet')}</Empty>}
        />
      </div>
      {edited && list && (
        <MedicineEditView
          medicine={edited}
          medicines={list}
          files={files}
          onChanged={() => client.set({ medicines: list.toJSON() }, { fromBackend: true })}
          onClose={() => setEdited(null)}
        />
      )}
    </div>
  )
})
