import { observer } from 'mobx-react-lite'
import { useLayoutEffect, useRef, type Ref } from 'react'
import { useMergedRef } from '@mantine/hooks'
import { getDateString } from '../../../common/dates'
import type { Service } from '../../../model/service/Service'
import type { VisitClientCollection } from '../../../model/visit/VisitClientCollection'
import classes from './history.module.css'
import { getCellText } from './measurements'

/** Paper has room for this many columns. */
const printed = 10

interface HistoryTableProps {
  visits: VisitClientCollection
  service: Service
  ref: Ref<HTMLDivElement>
}

/** A column for each visit, a row for each field of the service. The newest visits are in view. */
export const HistoryTable = observer(function HistoryTable({ visits, service, ref }: HistoryTableProps) {
  const scrolled = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (scrolled.current) scrolled.current.scrollLeft = scrolled.current.scrollWidth
  }, [])
  const name = service.getLocalizedName() ?? ''
  const columns = visits.map((visit, place) => ({
    visit,
    className: place < visits.length - printed ? 'doNotPrint' : undefined,
  }))
  // Fields that were removed from the service still show if these visits have values for them.
  const elements = service.elements.filter(
    ({ id, attributes: { removed } }) =>
      !removed || visits.some((visit) => visit.getServiceValuesForElementId(id!).length > 0),
  )
  return (
    <div ref={useMergedRef(ref, scrolled)} className={classes.scroll} tabIndex={0}>
      <table className={classes.table}>
        <thead>
          <tr>
            <td />
            {columns.map(({ visit, className }) => (
              <th key={visit.id} className={className} scope="col">
                <span>{getDateString(visit.get('actualStartTime') ?? visit.getPlannedStartTime()!)}</span>
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {elements.map((element) => (
            <tr key={element.id}>
              <th scope="row">{[name, element.getLocalizedName()].filter(Boolean).join(' - ')}</th>
              {columns.map(({ visit, className }) => (
                <td key={visit.id} className={className}>
                  <div className={classes.cell}>
                    {getCellText(element.attributes, visit.getServiceValuesForElementId(element.id!))}
                  </div>
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
})
