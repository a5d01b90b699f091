import { t, type TextKey } from './texts'

/** Whose form was checked: a carer signs in with a PIN code, all others with a password. */
export const EValidationErrorNurse = 'nurse'

/** What stands above a form with invalid values. */
function getFixValidationsText(messages: readonly string[]) {
  const text = t('validation.fix validations')
  return messages.length ? `${text} (${messages.join(', ')})` : text
}

/** A save that the record's own checks refused: nothing was sent. Its words can be shown as they are. */
export class ValidationError extends Error {
  constructor(
    /** Message by field path. */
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

/** The same for the form of a user, whose messages below the fields say too little when read together. @public */
export function getValidationErrorInfoText(messages: Record<string, string>, modelName?: string) {
  const ownTexts = userFields(modelName === EValidationErrorNurse)
  return getFixValidationsText(
    Object.entries(messages).map(([field, message]) => (ownTexts[field] ? t(ownTexts[field]) : message)),
  )
}
