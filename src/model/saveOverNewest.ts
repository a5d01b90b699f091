import { compareStructural } from 'mobx'
import { RequestError } from '../common/http'
import { t } from '../common/texts'
import { ValidationError } from '../common/validationTexts'

/** The mark to send with a change that is based on this state of the record. */
type MarkOf = (record: object, mark: string | null | undefined) => string | null | undefined

/**
 * For a save that reads a record, changes it and sends it back. If a colleague saves in between, it starts again: lists are sent
 * whole, so the save would undo the colleague's additions.
 */
export async function saveOverNewest<T>(save: (markOf: MarkOf) => Promise<T>): Promise<T> {
  let refused: object | undefined
  for (let tries = 6; tries > 0; tries--) {
    let seen: object | undefined
    try {
      return await save((record, mark) => {
        seen = record
        // Refused although nobody has changed the record: a server in between has altered the mark.
        return refused && compareStructural(record, refused) ? null : mark
      })
    } catch (error) {
      if (!(error instanceof RequestError) || error.status !== 412) throw error
      refused = seen
    }
  }
  throw new ValidationError({}, t('form.colleagues save'))
}
