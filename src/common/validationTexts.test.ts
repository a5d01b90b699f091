import { expect, it } from 'vitest'
import { EValidationErrorNurse, getValidationErrorInfoText } from './validationTexts'

it('sums up what has to be fixed in a form', () => {
  const messages = { password: 'Enter a value', email: 'Enter a valid email' }
  expect(getValidationErrorInfoText(messages)).toBe(
    'Fix invalid values (Enter valid password, Enter a valid email)',
  )
  expect(getValidationErrorInfoText(messages, EValidationErrorNurse)).toBe(
    'Fix invalid values (Enter valid PIN-code, Enter a valid email)',
  )
  expect(getValidationErrorInfoText({})).toBe('Fix invalid values')
})
