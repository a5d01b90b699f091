import { compareStructural } from 'mobx'
import { RequestError } from '../common/http'
import { t } from '../common/texts'
import { ValidationError } from '../common/validationTexts'

/** The mark to send with a change that lies over this state of the record. */
type MarkOf = (record: object, mark: string | null | undefined) => string | null | undefined

/**
 * For a save that reads the record and sends a change over it. When a colleague's comes in between it begins again: a list goes
 * whole, and would take back what that one has added.
 */
export async function saveOverNewest<T>(save: (markOf: MarkOf) => Promise<T>): Promise<T> {
  let refused: object | undefined
  for (let tries = 6; tries > 0; tries--) {
    let seen: object | undefined
    try {
      return await save((record, mark) => {
        seen = record
        // Refused though nobody has changed it: a server on the way has spoilt the mark.
        return refused && compareStructural(record, refused) ? null : mark
      })
    } catch (error) {
      if (!(error instanceof RequestError) || error.status !== 412) throw error
      refused = seen
    }
  }
  throw new ValidationError({}, t('form.colleagues save'))
}
