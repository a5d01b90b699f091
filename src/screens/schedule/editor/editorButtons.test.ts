import { expect, it } from 'vitest'
import { Visit } from '../../../model/visit/Visit'
import type { VisitRecord } from '../../../model/visit/VisitRecord'
import { getEditorButtons } from './editorButtons'

const { recurrenceInfo } = new Visit().toJSON()
const series = { recurrenceInfo: { ...recurrenceInfo, recurrence: { ...recurrenceInfo.recurrence, id: 5 } } }
const manager = { role: 'ROLE_MANAGER', isReadOnly: false, mayDeletePast: false }
const past = { ...manager, isReadOnly: true }

it.each<[string, Partial<VisitRecord>, Parameters<typeof getEditorButtons>[1], string]>([
  ['a new visit', {}, manager, 'save duplicate'],
  ['a visit of a series', series, manager, 'save delete duplicate'],
  ['with a carer', { ...series, nurse_id: 3 }, manager, 'save cancelVisit release'],
  ['of a past day', series, past, 'duplicate'],
  ['of a past day that may be deleted', series, { ...past, mayDeletePast: true }, 'delete duplicate'],
  ['past, never begun', { ...series, nurse_id: 3 }, past, 'cancelVisit'],
  ['past, done', { ...series, nurse_id: 3, status: 'OK' }, past, ''],
  ['cancelled', { ...series, nurse_id: 3, status: 'CANCELLED' }, manager, 'uncancel'],
  ['a contact', series, { ...past, role: 'ROLE_CONTACT', mayDeletePast: true }, ''],
  ['a carer', { ...series, nurse_id: 3, status: 'CANCELLED' }, { ...manager, role: 'ROLE_CARER' }, ''],
])('%s', (_case, values, situation, expected) => {
  const buttons = Object.entries(getEditorButtons(new Visit(values), situation))
  expect(buttons.flatMap(([name, isShown]) => (isShown ? name : [])).join(' ')).toBe(expected)
})
