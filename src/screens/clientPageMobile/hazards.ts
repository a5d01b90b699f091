import { compareCodes } from '../../common/compareTexts'
import type { Hazard } from '../../model/client/RiskAssessmentForm'

/** By name, capitals first. With the same name, the oldest comes first. */
export const compareHazards = (a: Hazard, b: Hazard) =>
  compareCodes(a.name, b.name) || Date.parse(a.createdAt) - Date.parse(b.createdAt)

/** The filled fields of a hazard's form, in the form's order. */
export const getContentRows = ({ dataSchema, fieldValues }: Pick<Hazard, 'dataSchema' | 'fieldValues'>) =>
  Object.entries(dataSchema ?? {})
    .map(([key, { order, title }]) => ({ key, order, title, text: String(fieldValues?.[key] ?? '') }))
    .filter(({ text }) => text)
    .sort((a, b) => a.order - b.order)
