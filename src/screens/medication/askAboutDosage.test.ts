import type { ReactElement } from 'react'
import { expect, test } from 'vitest'
import { Medicine } from '../../model/medicine/Medicine'
import type { MedicineRecord } from '../../model/medicine/MedicineRecord'
import { Form } from '../../ui/form'
import { regions } from '../../ui/regions'
import { askAboutDosage, getDoubt } from './askAboutDosage'

const warfarin = { id: 7, evening: 1.25, dosageInstructions: '1.25' }

test.each<[string, Partial<MedicineRecord>, Partial<MedicineRecord>, ReturnType<typeof getDoubt>]>([
  ['a new count beside the old text', warfarin, { evening: 0.5 }, 'old text'],
  ['both changed', warfarin, { evening: 0.5, dosageInstructions: '0.5' }, null],
  ['the text emptied', warfarin, { evening: 0.5, dosageInstructions: '' }, null],
  ['the same count, another end', warfarin, { morning: 0, ended: 1 }, null],
  ['a new one with both', {}, warfarin, null],
  ['a new one without anything', {}, { optional: true }, 'no dose'],
  ['the last count taken away', { id: 7, evening: 1, rate: 'Daily' }, { evening: null }, 'no dose'],
  ['only by separate instructions', {}, { separateInstructions: true }, null],
  ['weekly', { id: 7 }, { rate: 'Weekly', ended: 1 }, null],
])('%s', (_case, before, changes, doubt) => {
  const record = new Medicine(before)
  expect(getDoubt(record.toJSON(), new Medicine({ ...before, ...changes }).toJSON())).toBe(doubt)
})

interface Question {
  onAction(): void
  onClose(): void
  otherButtons: ReactElement<{ onClick(): void }>
}

test.each<[string, (question: Question) => void, string | null, boolean]>([
  ['the old text emptied', ({ onAction }) => onAction(), null, true],
  ['the old text kept', ({ otherButtons }) => otherButtons.props.onClick(), '1.25', true],
  ['back to the form', ({ onClose }) => onClose(), '1.25', false],
])('a new count beside the old text, answered with %s', async (_case, answer, text, isSaved) => {
  const form = new Form(new Medicine(warfarin))
  form.set('evening', 0.5)
  const asking = askAboutDosage(form)
  answer((regions.modals[0]!.view as ReactElement<Question>).props)
  expect([await asking, form.get('dosageInstructions')]).toEqual([isSaved, text])
})
