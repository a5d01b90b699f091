import { Group } from '@mantine/core'
import { IconAlertTriangleFilled } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { compareTexts } from '../../../common/compareTexts'
import { getNumberText } from '../../../common/getNumberText'
import { t } from '../../../common/texts'
import type { ProductLine } from '../../../model/report/VisitReport'
import { useLoaded } from '../../../ui/useLoaded'
import {
  carerField,
  carerName,
  clientField,
  clientName,
  contactField,
  hoursColumn,
  LeftOutNotice,
  moneyColumn,
  productField,
  productName,
  ReportPage,
  textColumn,
  useFilters,
  type ReportColumn,
} from '../frame'
import { getProductLines, type Subject } from '../requests'

type Text = string | undefined

export interface ProductReportProps {
  personId: Text
  startDate: Text
  endDate: Text
  invoiceContact: Text
  product: Text
}

const rateName = ({ priceId, priceName }: ProductLine) =>
  priceId === null ? t('reports.no rate') : (priceName ?? '')

/** Sorts the lines of a bill by product and rate. */
const inOrder = (lines: ProductLine[]) => {
  const nameOf = (line: ProductLine) => `${productName(line.visitTypeId)} ${rateName(line)}`
  return lines.toSorted((one, other) => compareTexts(nameOf(one), nameOf(other)))
}

const columnsOf = (by: Subject): ReportColumn<ProductLine>[] => [
  by === 'client'
    ? textColumn('person', t('clients.client'), ({ clientId }) => clientName(clientId))
    : textColumn('person', t('nurses.nurse'), ({ nurseId }) => carerName(nurseId)),
  textColumn('product', t('form.schedule.visit type'), ({ visitTypeId }) => productName(visitTypeId)),
  {
    ...textColumn<ProductLine>('rate', t('reports.rate'), rateName),
    // Nobody would be billed for these hours.
    show: (line) =>
      line.priceId === null ? (
        <Group gap={6} wrap="nowrap" c="red.7">
          <IconAlertTriangleFilled size={16} aria-hidden />
          {rateName(line)}
        </Group>
      ) : (
        rateName(line)
      ),
  },
  hoursColumn('billed', t('reports.billed'), ({ billed }) => billed),
  moneyColumn('price', t('reports.hourly price'), ({ price }) => price, false),
  moneyColumn('sum', t('reports.sum'), ({ sum }) => sum),
  {
    name: 'percentage',
    label: `${t('settings.products.vat')} %`,
    value: ({ vatPercentage }) => vatPercentage,
    show: ({ vatPercentage }) => getNumberText(vatPercentage),
    isNumber: true,
    width: 80,
  },
  moneyColumn('vat', t('settings.products.vat'), ({ vat }) => vat),
  moneyColumn('total', t('reports.total'), ({ sum, vat }) => Math.round((sum + vat) * 100) / 100),
]

/** What is billed by person, product and rate. For a client these are the lines of the bill. */
export const ProductLines = observer(function ProductLines({
  by,
  ...props
}: ProductReportProps & { by: Subject }) {
  const filters = useFilters(
    by === 'client' ? 'reports/product' : 'reports/nurseproduct',
    ['personId', 'team', 'startDate', 'endDate', 'invoiceContact', 'product'],
    props,
  )
  const { days, values } = filters
  const loaded = useLoaded(JSON.stringify(values), (signal) =>
    getProductLines(
      days,
      by,
      {
        [by === 'client' ? 'clientId' : 'nurseId']: values.personId,
        serviceFormId: values.invoiceContact,
        visitTypeId: values.product,
      },
      signal,
    ),
  )
  const { data } = loaded
  return (
    <ReportPage
      title={`${t(by === 'client' ? 'people.clients' : 'people.carers')}: ${t('reports.product.label')}`}
      filters={filters}
      fields={[
        by === 'client' ? clientField('personId') : carerField('personId'),
        contactField('invoiceContact'),
        productField('product'),
      ]}
      of={{ ...loaded, data: data && inOrder(data.rows) }}
      columns={columnsOf(by)}
      keyOf={({ clientId, nurseId, visitTypeId, priceId }) =>
        [clientId, nurseId, visitTypeId, priceId].join('/')
      }
      order={{ column: 'person', isDescending: false }}
      notice={
        <LeftOutNotice
          leftOut={data?.leftOut}
          days={days}
          by={by}
          personId={values.personId}
          contactId={values.invoiceContact}
        />
      }
    />
  )
})
