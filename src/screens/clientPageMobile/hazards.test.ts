import { expect, test } from 'vitest'
import type { Hazard } from '../../model/client/RiskAssessmentForm'
import { compareHazards, getContentRows } from './hazards'

test('sorts hazards by name, capitals first, then the oldest first', () => {
  const hazards = ['b 2027-01-01', 'B 2027-01-01', 'a 2027-01-02', 'a 2026-12-31'].map((text) => {
    const [name, createdAt] = text.split(' ')
    return { name, createdAt } as Hazard
  })
  const order = hazards.sort(compareHazards).map(({ name, createdAt }) => `${name} ${createdAt}`)
  expect(order).toEqual(['B 2027-01-01', 'a 2026-12-31', 'a 2027-01-02', 'b 2027-01-01'])
})

test('shows the filled fields that the schema names, in its order', () => {
  const dataSchema = {
    help: { order: 10, title: 'Help' },
    harm: { order: 2, title: 'Harm' },
    more: { order: 1, title: 'More' },
  }
  const rows = getContentRows({
    dataSchema,
    fieldValues: { help: 'Rail', harm: 'Falls', more: '', old: 'x' },
  })
  expect(rows.map(({ title, text }) => `${title}: ${text}`)).toEqual(['Harm: Falls', 'Help: Rail'])
})
