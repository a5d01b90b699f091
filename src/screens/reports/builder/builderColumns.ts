import { t } from '../../../common/texts'
import type { ShareRecord } from '../../../model/report/VisitReport'
import type { ServiceCollection } from '../../../model/service/ServiceCollection'
import { isMeasured } from '../../../model/service/ServiceElement'
import { contactName, textColumn, type ReportColumn } from '../frame'
import { visitColumns } from '../visits/visitColumns'
import { recordedText } from './recordedText'

interface ColumnGroup {
  group: string
  columns: ReportColumn<ShareRecord>[]
}

/** How the address names the columns of recorded values. */
const elementColumn = /^value\d+$/

export const needsDocumentation = (names: readonly string[]) =>
  names.some((name) => name === 'notes' || elementColumn.test(name))

/** All columns that a table of visits can show: the visit itself, and each element of the services. */
export function getColumnGroups(services: ServiceCollection, onChanged: () => void): ColumnGroup[] {
  const ofVisit = [
    ...visitColumns('client', onChanged),
    textColumn<ShareRecord>('contact', t('form.schedule.invoice contact'), ({ serviceFormId }) =>
      contactName(serviceFormId),
    ),
    textColumn<ShareRecord>('notes', t('visits.carer notes'), ({ notes }) => notes),
  ]
  const ofServices = services.map((service) => {
    const group = service.getLocalizedName() ?? ''
    const columns = service.elements.map((element): ReportColumn<ShareRecord> => {
      const { uiType, unit } = element.attributes
      const label = element.getLocalizedName()
      const value = ({ serviceValues, nurseId }: ShareRecord) => {
        const texts = (serviceValues ?? [])
          .filter(({ serviceElementId }) => serviceElementId === element.id)
          .map((record) => recordedText(record, uiType, nurseId))
          .filter((text) => text !== '')
        return texts.length > 1 ? texts.join(', ') : (texts[0] ?? '')
      }
      return {
        name: `value${element.id}`,
        label: [label && label !== group ? `${group}: ${label}` : group, unit].filter(Boolean).join(', '),
        value,
        isNumber: isMeasured(uiType),
      }
    })
    return { group, columns }
  })
  return [{ group: t('reports.visit columns'), columns: ofVisit }, ...ofServices].filter(
    ({ columns }) => columns.length,
  )
}
