import { validateNotNullOrEmpty } from '../../common/validators'
import { Collection } from '../Collection'
import { Model } from '../Model'
import type { IngredientRecord } from './MedicineRecord'

export class Ingredient extends Model<IngredientRecord> {
  protected override defaults(): Partial<IngredientRecord> {
    return {
      id: null,
      isActive: false,
      strength: { numerator: { value: 0, unit: null }, denominator: { value: 1, unit: null } },
      text: { div: '' },
    }
  }

  override getValidators() {
    return { 'text.div': validateNotNullOrEmpty }
  }

  getName() {
    return this.get('text.div')
  }

  getStatus() {
    return this.get('isActive')
  }

  /** "Paracetamol (400 mg / 1 tbl)" */
  getListingFormat() {
    const { numerator, denominator } = this.get('strength')
    const [amount, whole] = [numerator, denominator].map(
      (quantity) => `${quantity?.value || ''} ${quantity?.unit || ''}`,
    )
    return `${this.getName()} (${amount} / ${whole})`
  }
}

/** Ingredients, the active ones first. */
export class IngredientCollection extends Collection<Ingredient> {
  protected make(values: Partial<IngredientRecord>) {
    return new Ingredient(values)
  }

  override comparator(ingredient: Ingredient) {
    return ingredient.getStatus() ? 0 : 1
  }
}
