import { t, type TextKey } from './texts'

/** Marks the form of a carer, who signs in with a PIN code. Everybody else has a password. */
export const EValidationErrorNurse = 'nurse'

/** The message above a form with invalid values. */
function getFixValidationsText(messages: readonly string[]) {
  const text = t('validation.fix validations')
  return messages.length ? `${text} (${messages.join(', ')})` : text
}

/** The record's own checks have refused a save, so nothing was sent. Its message can be shown as it is. */
export class ValidationError extends Error {
  constructor(
    /** The messages by field path. */
    readonly messages: Record<string, string>,
    text = getFixValidationsText(Object.values(messages)),
  ) {
    super(text)
    this.name = 'ValidationError'
  }
}

const userFields = (isCarer: boolean): Record<string, TextKey> => ({
  username: 'validation.enter valid username',
  password: isCarer ? 'validation.enter valid pin-code' : 'validation.enter valid password',
  repassword: isCarer ? 'validation.enter valid repin-code' : 'validation.enter valid repassword',
  firstnames: 'validation.enter valid firstnames',
  lastname: 'validation.enter valid lastname',
})

/** The same for a user's form, whose messages below the fields say too little when listed together. @public */
export function getValidationErrorInfoText(messages: Record<string, string>, modelName?: string) {
  const ownTexts = userFields(modelName === EValidationErrorNurse)
  return getFixValidationsText(
    Object.entries(messages).map(([field, message]) => (ownTexts[field] ? t(ownTexts[field]) : message)),
  )
}

/** @public */
export const getValidationSuccessInfoText = () => t('general.save successful')
