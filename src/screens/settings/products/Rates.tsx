import { ActionIcon, Button, Radio, TextInput, Tooltip } from '@mantine/core'
import { IconPlus, IconX } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState, type CSSProperties } from 'react'
import { nextColour } from '../../../common/nextColour'
import { t } from '../../../common/texts'
import type { Product } from '../../../model/settings/product/Product'
import { ProductPrice } from '../../../model/settings/product/ProductPrice'
import type { VisitTypePriceRecord } from '../../../model/settings/SettingsRecord'
import type { Form } from '../../../ui/form'
import { NumberField } from '../../../ui/numbers'
import { PriceGrid } from './PriceGrid'
import { paint, withoutRate, type Reference } from './priceGrid'
import classes from './products.module.css'

/** Later than any hour of the week. */
const unused = 1000

const refOf = ({ id, UIID }: VisitTypePriceRecord): Reference => id ?? UIID!

/** The rates of a product, and the hours in which each applies. */
export const Rates = observer(function Rates({ form }: { form: Form<Product> }) {
  // Sorted by when the week first uses them. The order stays as it was when the table was opened.
  const [uses] = useState(() => {
    const table = form.draft.getTimeTypes()
    const firstHourOf = (price: VisitTypePriceRecord) => table.getFirstUsageIndex(price.id, price.UIID ?? '')
    return new Map(form.get('prices').map((price) => [refOf(price), firstHourOf(price) ?? unused]))
  })
  const firstHourOf = (price: VisitTypePriceRecord) => uses.get(refOf(price)) ?? unused
  const prices = form.get('prices').toSorted((one, other) => firstHourOf(one) - firstHourOf(other))
  const [brush, setBrush] = useState<Reference | null>(prices[0] ? refOf(prices[0]) : null)
  const change = (price: VisitTypePriceRecord, values: Partial<VisitTypePriceRecord>) =>
    form.set(
      'prices',
      prices.map((one) => (one === price ? { ...one, ...values } : one)),
    )

  function add() {
    const price = new ProductPrice({ name: '', color: nextColour(prices) }).toJSON()
    form.set('prices', [...prices, price])
    setBrush(refOf(price))
  }

  function remove(price: VisitTypePriceRecord) {
    form.set('timeTypes', withoutRate(form.get('timeTypes'), refOf(price)))
    form.set(
      'prices',
      prices.filter((one) => one !== price),
    )
    if (brush === refOf(price)) setBrush(null)
  }

  return (
    <div className={classes.rates}>
      <div role="radiogroup" aria-label={t('settings.products.rates')} className={classes.list}>
        {prices.map((price, place) => {
          const name = price.name || String(place + 1)
          return (
            <div key={refOf(price)} className={classes.rate}>
              <Radio
                aria-label={name}
                checked={brush === refOf(price)}
                onChange={() => setBrush(refOf(price))}
              />
              <label
                className={classes.number}
                style={{ '--rate': price.color || undefined } as CSSProperties}
              >
                {place + 1}
                <input
                  type="color"
                  aria-label={`${t('people.team.color')}: ${name}`}
                  value={price.color || '#ffffff'}
                  onChange={({ currentTarget }) => change(price, { color: currentTarget.value })}
                />
              </label>
              <TextInput
                aria-label={t('settings.products.rate')}
                placeholder={t('settings.products.rate')}
                className={classes.name}
                maxLength={100}
                value={price.name ?? ''}
                onChange={({ currentTarget }) => change(price, { name: currentTarget.value })}
              />
              <NumberField
                aria-label={`${t('settings.products.price')}: ${name}`}
                className={classes.price}
                decimals={2}
                isFixed
                min={0}
                unit={t('settings.products.an hour')}
                value={price.price}
                onChange={(value) => change(price, { price: value })}
              />
              <Tooltip label={t('functions.remove')}>
                <ActionIcon aria-label={`${t('functions.remove')}: ${name}`} onClick={() => remove(price)}>
                  <IconX size={18} />
                </ActionIcon>
              </Tooltip>
            </div>
          )
        })}
      </div>
      <Button variant="default" leftSection={<IconPlus size={18} />} onClick={add}>
        {t('settings.products.add rate')}
      </Button>
      <PriceGrid
        cells={form.get('timeTypes')}
        // Read the cells from the form, because a quick drag presses several hours before the next drawing.
        onPaint={(places) => {
          if (brush !== null) form.set('timeTypes', paint(form.get('timeTypes'), places, brush))
        }}
        rates={prices.map((price) => ({ id: refOf(price), name: price.name ?? '', color: price.color }))}
      />
    </div>
  )
})
