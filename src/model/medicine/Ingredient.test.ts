import { expect, test } from 'vitest'
import { Ingredient } from './Ingredient'

const tablet = { numerator: { value: 400, unit: 'mg' }, denominator: { value: 1, unit: 'tbl' } }

test.each([
  [tablet, 'Paracetamol (400 mg / 1 tbl)'],
  [undefined, 'Paracetamol (  / 1 )'],
])('an ingredient is written with ordinary spaces', (strength, text) => {
  const ingredient = new Ingredient({ text: { div: 'Paracetamol' }, ...(strength && { strength }) })
  expect(ingredient.getListingFormat()).toBe(text)
})
