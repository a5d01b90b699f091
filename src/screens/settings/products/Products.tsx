import { observer } from 'mobx-react-lite'
import { getNumberText } from '../../../common/getNumberText'
import { nextColour } from '../../../common/nextColour'
import { isPropertyEnabled } from '../../../common/properties'
import { EPropertyPSOPIntegrationEnabled } from '../../../common/propertyNames'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { Product, ProductCollection } from '../../../model/settings/product/Product'
import type { VisitTypePriceRecord, VisitTypeRecord } from '../../../model/settings/SettingsRecord'
import { refreshSettings } from '../../../model/settings/storedSettings'
import type { FieldList } from '../../../ui/form/editor'
import { Catalogue } from '../Catalogue'
import { nameFields, needsName } from '../lists'
import { Rates } from './Rates'

const roundings = [1, 5, 15, 30, 60]

/** A new product with the usual rates, each in its own colour. */
function makeProduct() {
  const record = new Product({}, { setDefaults: true }).toJSON()
  const prices = record.prices.reduce<VisitTypePriceRecord[]>(
    (coloured, price) => [...coloured, { ...price, color: nextColour(coloured) }],
    [],
  )
  return new Product({ ...record, nameEN: '', nameFI: '', identifier: '', prices })
}

async function tellOthers() {
  vl.productCollection?.markFetchingRequired()
  // All pickers take the names of products from the settings.
  await refreshSettings()
}

/** What is billed: visit types with their rates. */
export const Products = observer(function Products() {
  return (
    <Catalogue<Product>
      name="products"
      info={t('settings.products.price info')}
      load={async () => (await new ProductCollection().fetch()).filter((product) => !product.get('removed'))}
      make={makeProduct}
      columns={[
        {
          name: 'name',
          label: t('settings.name'),
          value: (product) => product.getLocalizedName(),
          width: '30%',
        },
        {
          name: 'identifier',
          label: t('settings.identifier'),
          value: (product) => product.get('identifier'),
        },
        {
          name: 'prices',
          label: t('settings.products.rates'),
          value: (product) => pricesOf(product.attributes),
        },
        {
          name: 'rounding',
          label: t('settings.products.rounding'),
          value: (product) => product.getVisitTypeRoundingMethod(),
          show: (product) => product.getRoundingMethodLocalized(),
        },
        {
          name: 'vat',
          label: t('settings.products.vat'),
          value: (product) => product.getVat(),
          show: (product) => getNumberText(product.getVat()),
          isNumber: true,
          width: 90,
        },
      ]}
      fields={(form): FieldList<VisitTypeRecord> => [
        ...nameFields(),
        { kind: 'text', path: 'identifier', label: t('settings.identifier'), maxLength: 100 },
        { kind: 'number', path: 'vat', label: t('settings.products.vat'), unit: '%', decimals: 2 },
        {
          kind: 'choice',
          path: 'roundingMethod',
          label: t('settings.products.rounding'),
          options: roundings.map((id) => ({
            id,
            name: new Product({ roundingMethod: id }).getRoundingMethodLocalized(),
          })),
        },
        { kind: 'tick', path: 'splitTimeGroups', label: t('settings.visit types.split time groups') },
        isPropertyEnabled(EPropertyPSOPIntegrationEnabled) && {
          kind: 'text',
          path: 'integrationInfo.PSOPOsatunnus',
          label: t('settings.products.voucher code'),
        },
        {
          kind: 'own',
          path: 'timeTypes',
          also: ['prices'],
          label: t('settings.products.rates'),
          isWide: true,
          draw: () => <Rates form={form} />,
          show: (theirs) => nameOfRate(form.get('prices'), theirs),
        },
      ]}
      checks={needsName}
      nameOf={(product) => product.getLocalizedName()}
      add={t('settings.products.add')}
      edit={t('settings.products.edit')}
      empty={t('settings.products.none')}
      width={1060}
      onChanged={tellOthers}
    />
  )
})

const pricesOf = ({ prices }: VisitTypeRecord) =>
  prices.map(({ name, price }) => `${name} ${getNumberText(price ?? 0, 2, true)}`).join('; ')

/** Names a colleague's value, which is the rate of an hour, or the price or name of a rate. */
function nameOfRate(prices: readonly VisitTypePriceRecord[], value: unknown) {
  return prices.find(({ id }) => id === value)?.name ?? (typeof value === 'object' ? '-' : String(value))
}
