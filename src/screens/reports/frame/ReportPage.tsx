import { Button, Paper, Text } from '@mantine/core'
import { useForceUpdate } from '@mantine/hooks'
import { IconDownload, IconPrinter } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { now } from '../../../common/clock'
import { TIME_DAY, TIME_MINUTE } from '../../../common/constants'
import { saveCsv } from '../../../common/csv'
import {
  getDateFromModelDateString,
  getDateString,
  getDateStringFromModel,
  getModelDateString,
  onCompanyClock,
} from '../../../common/dates'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { DateRangeField } from '../../../ui/dates'
import { Empty } from '../../../ui/Loadable'
import { DropDownPicker } from '../../../ui/select'
import { SheetFoot } from '../../../ui/SheetFoot'
import { DataTable, sortRows, type Order } from '../../../ui/table'
import type { Loaded } from '../../../ui/useLoaded'
import { useRefresh } from '../../../ui/useRefresh'
import type { Days } from '../requests'
import { getClockText, getTotals, type ReportColumn } from './columns'
import type { ReportField } from './fields'
import { getCsvRows, type AboutLine } from './reportCsv'
import classes from './ReportPage.module.css'
import type { Filters } from './useFilters'

export interface ReportPageProps<Row, Name extends string> {
  title: string
  filters: Filters<Name>
  fields: ReportField<Name>[]
  /** A report without days shows how things are now. */
  hasDays?: boolean
  of: Loaded<readonly Row[]>
  columns: ReportColumn<NoInfer<Row>>[]
  keyOf: (row: NoInfer<Row>) => string | number
  order?: Order
  /** The order on paper and in the file, if it differs. */
  paperOrder?: Order
  onRowClick?: (row: Row) => void
  /** What readers must know about the figures, shown above them. */
  notice?: ReactNode
  /** Further choices beside the filters. */
  tools?: ReactNode
  /** What was chosen in `tools`, for paper and the file. */
  chosen?: readonly AboutLine[]
  /** Further tables with the same days and filters. */
  children?: (about: AboutLine[]) => ReactNode
}

const rangeText = ({ startDate, endDate }: Days) =>
  [...new Set([startDate, endDate])].map((day) => getDateStringFromModel(day)).join(' – ')

/** The back end reads no more days at once. */
const mostDays = 400
const countDays = ({ startDate, endDate }: Days) =>
  (Date.parse(endDate) - Date.parse(startDate)) / TIME_DAY + 1

/** The page of every report: filters and a table with totals, on the screen, on paper and as a file. */
export const ReportPage = observer(function ReportPage<Row, Name extends string>({
  title,
  filters,
  fields: known,
  hasDays = true,
  of,
  columns,
  keyOf,
  order,
  paperOrder = order,
  onRowClick,
  notice,
  tools,
  chosen = [],
  children,
}: ReportPageProps<Row, Name>) {
  const { days, values, change } = filters
  const rows = of.data
  const readAt = of.readAt ?? now()
  // A link may name a person whom this user can't choose. The filter still applies, so show it.
  const fields = known.map((field) => {
    const id = values[field.name]
    const isKnown = !id || field.choices.some((choice) => choice.id === id)
    return isKnown ? field : { ...field, choices: [...field.choices, { id, label: id }] }
  })
  const missing = fields.find(({ name, isNeeded }) => isNeeded && !values[name])
  const isTooLong = hasDays && of.error !== undefined && countDays(days) > mostDays

  const asOf = `${getDateString(onCompanyClock(readAt))} ${getClockText(readAt)}`

  const inForce = fields.flatMap(({ name, label, choices }): AboutLine[] => {
    const choice = choices.find(({ id }) => id === values[name])
    return choice ? [[label, choice.label]] : []
  })

  /** Phones may still send visits of these days, so the table says when it was read. */
  const getAbout = (): AboutLine[] => [
    ...(hasDays ? [[t('reports.days'), rangeText(days)] as AboutLine] : []),
    ...inForce,
    ...chosen,
    [t('reports.as of'), asOf],
  ]

  const fileName = [title, ...(hasDays ? [days.startDate, days.endDate] : [getModelDateString(now())])].join(
    ' ',
  )

  return (
    <div className={classes.page}>
      <SheetFoot of={[title, ...inForce.map(([, text]) => text), hasDays ? rangeText(days) : asOf]} />
      <Paper>
        <div className={classes.head}>
          <h1>{title}</h1>
          {rows && <Age readAt={readAt}>{asOf}</Age>}
          <Button
            variant="default"
            className="doNotPrint"
            leftSection={<IconPrinter size={18} />}
            disabled={!rows?.length}
            onClick={() => window.print()}
          >
            {t('functions.print')}
          </Button>
          <Button
            variant="default"
            className="doNotPrint"
            leftSection={<IconDownload size={18} />}
            disabled={!rows?.length}
            onClick={() =>
              rows &&
              saveCsv(
                fileName.replaceAll(':', ''),
                getCsvRows(sortRows(rows, columns, paperOrder ?? null), columns, getAbout()),
              )
            }
          >
            CSV
          </Button>
        </div>
        <dl className={classes.about}>
          <dt>{vl.settings().getCustomerName()}</dt>
          <dd />
          {getAbout().map(([label, text]) => (
            <About key={label} label={label}>
              {text}
            </About>
          ))}
        </dl>
        {(hasDays || fields.length > 0 || tools) && (
          <div className={`${classes.filters} doNotPrint`}>
            {hasDays && (
              <DateRangeField
                label={t('reports.days')}
                className={classes.range}
                start={getDateFromModelDateString(days.startDate)!}
                end={getDateFromModelDateString(days.endDate)!}
                onChange={({ start, end }) =>
                  change({
                    startDate: getModelDateString(start),
                    endDate: getModelDateString(end),
                  } as Partial<Record<Name, string>>)
                }
              />
            )}
            {fields.map(({ name, label, choices, isNeeded }) => (
              <DropDownPicker
                key={name}
                label={label}
                className={classes.filter}
                collection={choices}
                optionFormatter={(choice) => choice.label}
                placeholder={isNeeded ? undefined : t('general.all')}
                clearable={!isNeeded}
                value={values[name]}
                onChange={(id) => change({ [name]: id } as Partial<Record<Name, string | null>>)}
              />
            ))}
            {tools}
          </div>
        )}
        {missing ? (
          <Empty>{t('reports.choose first', { what: missing.label.toLowerCase() })}</Empty>
        ) : isTooLong ? (
          <Empty>{t('reports.too long', { count: mostDays })}</Empty>
        ) : (
          <>
            {notice && <div className={classes.notice}>{notice}</div>}
            <DataTable
              // Visits and totals share this page, but each of these tables has its own order.
              key={order?.column}
              of={of}
              columns={columns}
              keyOf={keyOf}
              order={order}
              paperOrder={paperOrder}
              onRowClick={onRowClick}
              totals={rows && getTotals(rows, columns)}
            />
          </>
        )}
      </Paper>
      {!missing && children?.(getAbout())}
    </div>
  )
})

/** An open report isn't loaded again. After a while the screen, too, says when it was read. */
const Age = observer(function Age({ readAt, children }: { readAt: number; children: string }) {
  useRefresh(useForceUpdate())
  if (now() - readAt < 5 * TIME_MINUTE) return null
  return (
    <Text size="sm" c="gray.7" className="doNotPrint">
      {t('reports.as of')} {children}
    </Text>
  )
})

const About = ({ label, children }: { label: string; children: string }) => (
  <>
    <dt>{label}</dt>
    <dd>{children}</dd>
  </>
)
