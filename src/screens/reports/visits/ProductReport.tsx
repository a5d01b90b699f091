import { Group } from '@mantine/core'
import { IconAlertTriangleFilled } from '@tabler/icons-react'
import { compareTexts } from '../../../common/compareTexts'
import { getNumberText } from '../../../common/getNumberText'
import { t } from '../../../common/texts'
import type { ProductLine } from '../../../model/report/VisitReport'
import { useLoaded } from '../../../ui/useLoaded'
import {
  carerField,
  clientField,
  contactField,
  hoursColumn,
  LeftOutNotice,
  moneyColumn,
  personColumn,
  productField,
  productName,
  ReportPage,
  reportScreen,
  textColumn,
  useFilters,
  type ReportColumn,
} from '../frame'
import { getProductLines, type Subject } from '../requests'

type Text = string | undefined

interface ProductReportProps {
  mode: Subject
  personId: Text
  startDate: Text
  endDate: Text
  invoiceContact: Text
  product: Text
}

declare module '../../../common/screenProps' {
  interface ScreenProps {
    productReport: ProductReportProps
  }
}

const rateName = ({ priceId, priceName }: ProductLine) =>
  priceId === null ? t('reports.no rate') : (priceName ?? '')

/** Sorts the lines of a bill by product and rate. */
const inOrder = (lines: ProductLine[]) => {
  const nameOf = (line: ProductLine) => `${productName(line.visitTypeId)} ${rateName(line)}`
  return lines.toSorted((one, other) => compareTexts(nameOf(one), nameOf(other)))
}

const columnsOf = (mode: Subject): ReportColumn<ProductLine>[] => [
  personColumn(mode, ({ clientId, nurseId }) => (mode === 'client' ? clientId : nurseId)),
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
const ProductReport = reportScreen(function ProductReport({ mode, ...props }: ProductReportProps) {
  const filters = useFilters(
    mode === 'client' ? 'reports/product' : 'reports/nurseproduct',
    ['personId', 'team', 'startDate', 'endDate', 'invoiceContact', 'product'],
    props,
  )
  const { days, values } = filters
  const loaded = useLoaded(JSON.stringify(values), (signal) =>
    getProductLines(
      days,
      mode,
      {
        [mode === 'client' ? 'clientId' : 'nurseId']: values.personId,
        serviceFormId: values.invoiceContact,
        visitTypeId: values.product,
      },
      signal,
    ),
  )
  const { data } = loaded
  return (
    <ReportPage
      title={`${t(mode === 'client' ? 'people.clients' : 'people.carers')}: ${t('reports.product.label')}`}
      filters={filters}
      fields={[
        mode === 'client' ? clientField('personId') : carerField('personId'),
        contactField('invoiceContact'),
        productField('product'),
      ]}
      of={{ ...loaded, data: data && inOrder(data.rows) }}
      columns={columnsOf(mode)}
      keyOf={({ clientId, nurseId, visitTypeId, priceId }) =>
        [clientId, nurseId, visitTypeId, priceId].join('/')
      }
      order={{ column: mode, isDescending: false }}
      notice={
        <LeftOutNotice
          leftOut={data?.leftOut}
          days={days}
          by={mode}
          personId={values.personId}
          contactId={values.invoiceContact}
        />
      }
    />
  )
})

export default ProductReport
